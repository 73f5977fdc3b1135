#include "workbench/setup/caseExecution.h"

#include "charts/couleurs.h"
#include "controls/UZeltoCommun.h"

#include <QCheckBox>

QCheckBox *creerCaseExecution(const QString &texte, QWidget *parent)
{
    auto *coche = new QCheckBox(texte, parent);
    coche->setFont(PoliceArial(13));
    coche->setStyleSheet("QCheckBox { color: black } QCheckBox:checked { color: " + Couleur::Lien.name() + " }");
    return coche;
}
