#pragma once

#include <functional>

class QWidget;

// Disables a screen while a job stores what it holds. What this gives enables it again, and gives the keys back to the
// control that had them.
std::function<void()> suspendre(QWidget *ecran);
