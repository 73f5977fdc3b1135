#pragma once

#include "platform/installation/Installation.h"

// Why the installation needs repair; empty when it is sound. It starts programs, so it is no call for the main thread.
QString TestSP1Nec(const Installation &installation);
