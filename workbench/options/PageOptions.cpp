#include "workbench/options/PageOptions.h"

#include "controls/TZeltoBandeauMessage.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "controls/ouvrirAdresse.h"
#include "displaykit/PopupOperation.h"
#include "displaykit/Tpopupmessage.h"
#include "displaykit/suspendre.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesOptions.h"
#include "resources/texts/variableTexteParametrage.h"
#include "workbench/Atelier.h"
#include "workbench/options/champs.h"

PageOptions::PageOptions(Atelier &atelier, const QString &aide)
    : bt_annuler(creerBouton(TexteBoutons::annuler())), bt_valider(creerBouton(TextesOptions::appliquer())),
      bt_fermer(creerBouton(TextesOptions::fermer())), atelier(atelier), m_contenu(new QWidget)
{
    setFont(PoliceArial(12));
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(0, 0, 0, 0);
    page->setSpacing(0);
    if (!aide.isEmpty() && atelier.params.GetParam(PARAM_AIDE) != "M") {
        auto *bandeau = creerBandeau(aide);
        connect(bandeau, &TZeltoBandeauMessage::onAnchorClick, this, &ouvrirAdresse);
        auto *haut = new QHBoxLayout;
        haut->setContentsMargins(10, 10, 10, 0);
        haut->addWidget(bandeau);
        page->addLayout(haut);
    }
    corps = new QVBoxLayout(m_contenu);
    corps->setContentsMargins(RETRAIT_OPTIONS, 20, 25, 10);
    corps->setSpacing(10);
    page->addWidget(m_contenu, 1);

    auto *panelBas = new QWidget;
    panelBas->setFixedHeight(55);
    StylerPanneau(panelBas, FondGrisClair);
    auto *boutons = new QHBoxLayout(panelBas);
    boutons->setContentsMargins(RETRAIT_OPTIONS, 5, 25, 0);
    boutons->addWidget(bt_annuler);
    boutons->addWidget(bt_fermer);
    boutons->addStretch();
    boutons->addWidget(bt_valider);
    page->addWidget(panelBas);
    bt_annuler->hide();
    bt_valider->hide();
    connect(bt_annuler, &TZeltoButton::clicked, this, &PageOptions::Charger);
    connect(bt_valider, &TZeltoButton::clicked, this, [this] { Valider(); });
    connect(bt_fermer, &TZeltoButton::clicked, this, &PageOptions::fermer);
}

void PageOptions::modifier()
{
    AfficherBoutons(true);
}

void PageOptions::AfficherBoutons(bool modifie)
{
    if (modifie == m_modifie)
        return;
    m_modifie = modifie;
    bt_fermer->setVisible(!modifie);
    bt_annuler->setVisible(modifie);
    bt_valider->setVisible(modifie);
}

void PageOptions::Valider(std::function<void(bool)> suite)
{
    if (!suite)
        suite = [](bool) {};
    if (const Enregistrement enregistrement = Enregistrer(); enregistrement.ecrire)
        ecrire(enregistrement, suite);
    else
        suite(false);
}

void PageOptions::ecrire(const Enregistrement &enregistrement, const std::function<void(bool)> &suite)
{
    const auto reprendre = suspendre(this);
    m_ecriture.lancer(enregistrement.ecrire, {}, [=, this](const QString &erreur) {
        reprendre();
        if (erreur.isEmpty()) {
            AfficherBoutons(false);
            if (enregistrement.ensuite)
                enregistrement.ensuite();
            return suite(true);
        }
        const QString question = remplirHTML(TexteParamOptions::reessayer(), {{"TITRE_ONGLET", phrase}});
        if (Tpopupmessage::Proposer(parentWidget(), {}, question + "<br><br>" + erreur.toHtmlEscaped()))
            ecrire(enregistrement, suite);
        else
            suite(false);
    });
}
