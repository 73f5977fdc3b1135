#pragma once

#include "platform/dossiers.h"

// Deletes these, in their order. Below a root no link is followed and no other file system is entered. Returns what
// could not be deleted, each as its path and the cause; what is missing already is no failure.
QStringList effacerTraces(const QList<TraceSuite> &traces);
