// The same for libraries with widgets. Only what most of them need: each header here costs every source some time.
#pragma once
#include "cmake/pch_base.h"

#include <QApplication>
#include <QBoxLayout>
#include <QCheckBox>
#include <QGridLayout>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
