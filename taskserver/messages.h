#pragma once

#include <QString>

class TFormback;

// What the task server does with a message of the workbench.
void traiterMessage(TFormback &back, int code, const QString &texte);
