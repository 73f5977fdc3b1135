#pragma once

#include <QtGlobal>

// The browser is a plugin, loaded on first use.

bool navigateurInstalle(); // doesn't load it
// One of its functions; null, with a line in the log, when it can't be loaded.
QFunctionPointer fonctionDuNavigateur(const char *nom);
