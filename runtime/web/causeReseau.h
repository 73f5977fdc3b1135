#pragma once

#include <QString>

// Why a transfer failed, in the interface's language where it is one of the usual causes; else in libcurl's words.
// `message` is what libcurl left in its error buffer.
QString causeReseau(int code, const char *message);
