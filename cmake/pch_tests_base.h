// The same for tests.
#pragma once
#include "cmake/pch_base.h"

#include <QSignalSpy>
#include <QTest>
