#include "moduleshell/weightings/EditeurPonderation.h"

#include "charts/couleurs.h"
#include "controls/TZeltoButton.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/LibelleLien.h"
#include "displaykit/libelles.h"
#include "resources/texts/VariableTexteCommunes.h"

#include <QHBoxLayout>
#include <QLabel>

EditeurPonderation::EditeurPonderation()
{
    setFont(PoliceArial(11));
}

QWidget *EditeurPonderation::panneau(const QColor &fond)
{
    auto *panneau = new QWidget;
    QPalette palette = panneau->palette();
    palette.setColor(QPalette::Window, fond);
    panneau->setPalette(palette);
    panneau->setAutoFillBackground(true);
    return panneau;
}

TZeltoButton *EditeurPonderation::bouton(const QString &libelle, std::function<void()> action)
{
    TZeltoButton *bouton = creerBouton(libelle);
    connect(bouton, &TZeltoButton::clicked, bouton, std::move(action));
    return bouton;
}

LibelleLien *EditeurPonderation::lien(const QString &texte, std::function<void()> action)
{
    auto *lien = new LibelleLien(texte);
    StylerLabel(lien, 1, {});
    colorer(lien, Couleur::Lien);
    connect(lien, &LibelleLien::clic, lien, std::move(action));
    return lien;
}

QWidget *EditeurPonderation::barre(const QString &libelle, std::function<void()> valider, std::function<void()> annuler,
                                   const QString &avis)
{
    QWidget *barre = panneau(QColor(0xF8, 0xF8, 0xFA));
    barre->setFixedHeight(44);
    auto *ligne = new QHBoxLayout(barre);
    ligne->setContentsMargins(24, 0, 24, 0);
    ligne->addWidget(bouton(TextePonderations::annuler(), std::move(annuler)));
    auto *texte = new QLabel(avis);
    texte->setWordWrap(true);
    texte->setAlignment(Qt::AlignCenter);
    ligne->addWidget(texte, 1);
    ligne->addWidget(bouton(libelle, std::move(valider)));
    return barre;
}

QWidget *EditeurPonderation::barreValider(std::function<void()> valider, const QString &avis)
{
    return barre(
        TextePonderations::valider(), std::move(valider), [this] { emit onClose(); }, avis);
}
