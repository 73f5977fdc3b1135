#include "workbench/options/PageAvecEssai.h"

#include "charts/couleurs.h"
#include "displaykit/JournalDialogue.h"
#include "displaykit/suspendre.h"
#include "resources/texts/VariableTextEnvoisMails.h"
#include "resources/texts/screens/TextesOptions.h"
#include "workbench/options/champs.h"
#include "workbench/setup/elements.h"

PageAvecEssai::PageAvecEssai(Atelier &atelier, const QString &aide)
    : PageOptions(atelier, aide), bt_TestConnexion(creerBouton(TextesOptions::tester())),
      lb_result(creerLabel({}, nullptr))
{
    lb_result->setTextFormat(Qt::PlainText); // a server's words
    lb_result->setWordWrap(true);
    lb_result->setAlignment(Qt::AlignTop);
    lb_result->setTextInteractionFlags(Qt::TextSelectableByMouse);
    lb_result->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed); // however many they are
    lb_result->setFixedHeight(45);
    connect(bt_TestConnexion, &TZeltoButton::clicked, this, &PageAvecEssai::tester);
}

void PageAvecEssai::disposer(QVBoxLayout *champs, QLabel *titreJournal, QWidget *boutons)
{
    auto *journal = new QVBoxLayout;
    journal->setSpacing(4);
    journal->addWidget(titreJournal);
    journal->addWidget(DisplayMemo, 1);
    journal->addStrut(300);
    champs->addStretch();
    auto *haut = new QHBoxLayout;
    haut->addLayout(champs);
    haut->addSpacing(20);
    haut->addLayout(journal, 1);
    corps->addLayout(haut, 1);
    corps->addWidget(boutons);
    corps->addWidget(lb_result);
}

void PageAvecEssai::patienter()
{
    interrompre(texteMails::patienter());
    garderTouches(this, bt_TestConnexion, [this] { permettre(true); });
}

void PageAvecEssai::permettre(bool essaiEnCours)
{
    bt_TestConnexion->setEnabled(!essaiEnCours);
}

void PageAvecEssai::montrerResultat(bool reussi, const QString &texte)
{
    garderTouches(this, bt_TestConnexion, [this] { permettre(false); });
    colorer(lb_result, reussi ? Couleur::Succes : Couleur::Erreur);
    lb_result->setText(texte);
}

void PageAvecEssai::conclure(bool reussi, const QString &texte, QWidget *aCorriger)
{
    montrerResultat(reussi, texte);
    if (aCorriger)
        aCorriger->setFocus();
    emit essaiFini(reussi);
}

void PageAvecEssai::interrompre(const QString &texte)
{
    m_essai.couper();
    garderTouches(this, bt_TestConnexion, [this] { permettre(false); });
    colorer(lb_result, Couleur::Texte);
    lb_result->setText(texte);
}
