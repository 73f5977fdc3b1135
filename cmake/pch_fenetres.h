// The same for libraries with widgets.
#pragma once
#include "cmake/pch_base.h"

#include <QtWidgets>
