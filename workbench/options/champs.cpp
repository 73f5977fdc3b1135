#include "workbench/options/champs.h"

#include "charts/couleurs.h"
#include "controls/TLabelHTML.h"
#include "controls/TZeltoHint.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesOptions.h"
#include "workbench/setup/elements.h"

QLabel *creerTitre(const QString &texte)
{
    return creerLabel(texte, nullptr, 15, true, Couleur::Marque);
}

QLineEdit *creerChamp(int largeur)
{
    auto *champ = new QLineEdit;
    champ->setFixedWidth(largeur);
    return champ;
}

QLineEdit *creerMotDePasse(int largeur)
{
    QLineEdit *champ = creerChamp(largeur);
    champ->setEchoMode(QLineEdit::Password);
    return champ;
}

QSpinBox *creerPort()
{
    auto *port = new QSpinBox;
    port->setRange(0, 65535);
    port->setSpecialValueText(" ");
    port->setCorrectionMode(QSpinBox::CorrectToNearestValue);
    port->setFixedWidth(70);
    return port;
}

TLabelHTML *creerPhraseFeedBack(bool centree)
{
    const QString texte = TextesGlobales::phraseFeedBack();
    auto *phrase = new TLabelHTML(centree ? "<p align=\"center\">" + texte + "</p>" : texte);
    phrase->setFont(PoliceArial(12));
    auto *bulle = new TZeltoHint(phrase);
    QObject::connect(phrase, &TLabelHTML::OnAnchorClick, bulle, [=] {
        AfficherAidePoint(phrase, bulle, phrase->placeBulle(), TexteOptionsGlobales::statistiques());
    });
    return phrase;
}

QGridLayout *creerGrille()
{
    auto *grille = new QGridLayout;
    grille->setHorizontalSpacing(25);
    grille->setVerticalSpacing(10);
    grille->setColumnMinimumWidth(0, 105);
    grille->setColumnStretch(1, 1);
    return grille;
}

QLabel *ajouterLigne(QGridLayout *grille, const QString &libelle, QWidget *champ)
{
    const int ligne = grille->rowCount();
    QLabel *label = creerLabel(libelle, nullptr);
    label->setBuddy(champ);
    grille->addWidget(label, ligne, 0);
    grille->addWidget(champ, ligne, 1, Qt::AlignLeft);
    return label;
}

QWidget *rangee(std::initializer_list<QWidget *> controles)
{
    auto *panneau = new QWidget;
    auto *ligne = new QHBoxLayout(panneau);
    ligne->setContentsMargins(0, 0, 0, 0);
    ligne->setSpacing(8);
    for (QWidget *controle : controles)
        ligne->addWidget(controle);
    ligne->addStretch();
    return panneau;
}

QWidget *panneauLie(QCheckBox *choix, QLayout *contenu)
{
    auto *panneau = new QWidget;
    contenu->setContentsMargins(0, 0, 0, 0);
    panneau->setLayout(contenu);
    panneau->hide();
    QObject::connect(choix, &QCheckBox::toggled, panneau, &QWidget::setVisible);
    return panneau;
}
