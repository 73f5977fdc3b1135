#include "workbench/setup/caseExecution.h"

#include "controls/UZeltoCommun.h"

#include <QCheckBox>

QCheckBox *creerCaseExecution(const QString &texte, QWidget *parent)
{
    auto *coche = new QCheckBox(texte, parent);
    coche->setFont(PoliceArial(13));
    coche->setStyleSheet("QCheckBox { color: black } QCheckBox:checked { color: #0066CC }");
    return coche;
}
