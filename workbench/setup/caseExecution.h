#pragma once

class QCheckBox;
class QString;
class QWidget;

// One of the two boxes "run now" and "schedule": blue while it is ticked.
QCheckBox *creerCaseExecution(const QString &texte, QWidget *parent);
