#include "modules/siteaudit/lists/barreRecherche.h"

#include "controls/TZeltoButton.h"
#include "displaykit/libelles.h"
#include "resources/texts/screens/TextesListesSite.h"

#include <QHBoxLayout>
#include <QLabel>
#include <QLineEdit>

QWidget *barreRecherche(const QString &libelle, QLineEdit *saisie, const std::function<void()> &chercher)
{
    auto *bouton = new TZeltoButton(TextesListesSite::rechercher(), ztb_rapide);
    QObject::connect(bouton, &TZeltoButton::clicked, bouton, chercher);
    QObject::connect(saisie, &QLineEdit::returnPressed, saisie, chercher);
    saisie->setFixedWidth(220);

    auto *barre = new QWidget;
    barre->resize(100, 34);
    auto *ligne = new QHBoxLayout(barre);
    ligne->setContentsMargins(10, 0, 10, 0);
    ligne->setSpacing(12);
    ligne->addWidget(creerLabel(libelle, barre));
    ligne->addWidget(saisie);
    ligne->addWidget(bouton);
    ligne->addStretch();
    return barre;
}
