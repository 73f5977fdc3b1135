#pragma once

#include <QColor>
#include <QIcon>

// The suite's mark in all its sizes; with a colour, it bears a round badge of it.
QIcon iconeSuite(const QColor &pastille = {});
