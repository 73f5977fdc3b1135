#pragma once

#include <functional>

class QWidget;

// Work of a screen on the database. `travail` runs on a worker, `suite` afterwards on the main thread, also after a
// failure, which is then shown over the screen. Nothing follows once the screen is gone.
void travailler(QWidget *ecran, std::function<void()> travail, std::function<void(bool reussi)> suite = {});

// Once the screen is painted again, after a wait frame has gone: a popup shows what it finds there.
void surEcranNet(QWidget *ecran, std::function<void()> suite);
