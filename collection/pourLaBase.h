#pragma once

#include <QString>

// A text from outside as an index takes it: no NUL, and 2,000 bytes at most, cut between two letters.
QString pourLaBase(QString texte);
