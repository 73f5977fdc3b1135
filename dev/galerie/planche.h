#pragma once

#include <QImage>

// The contact sheet of all pictures: each with its number and name, small ones on white, on the grey of the screens and
// on a selected row, then the shapes that are put together from pieces.
QImage dessinerPlanche();
