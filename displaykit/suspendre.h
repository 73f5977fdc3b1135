#pragma once

#include <functional>

class QWidget;

// Disables a screen while a job stores what it holds. What this gives enables it again, and gives the keys back to the
// control that had them.
std::function<void()> suspendre(QWidget *ecran);

// For a button that can't be pressed again while its job runs. Disabling it hands the keys on, mostly to the button
// that closes the dialog: whoever goes on with them would lose what he typed. `permettre` enables and disables;
// meanwhile the screen has the keys, and `bouton` gets them back.
void garderTouches(QWidget *ecran, QWidget *bouton, const std::function<void()> &permettre);
