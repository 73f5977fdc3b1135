#pragma once

#include <QString>

// Why a transfer of this libcurl handle failed: the usual causes in the interface's language, with what to change where
// that is known, and libcurl's words in brackets; else those alone. `message` is what it left in its error buffer.
QString causeReseau(void *curl, int code, const char *message);
// The same form for a reason that is known otherwise.
QString causeAvecDetails(const QString &cause, const QString &details);
