// The same for tests of libraries with widgets.
#pragma once
#include "cmake/pch_fenetres.h"

#include <QSignalSpy>
#include <QTest>
