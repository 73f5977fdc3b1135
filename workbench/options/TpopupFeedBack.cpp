#include "workbench/options/TpopupFeedBack.h"

#include "controls/TLabelHTML.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/travailler.h"
#include "projects/TGestionnaireParams.h"
#include "resources/texts/screens/TextesOptions.h"
#include "workbench/options/champs.h"

TpopupFeedBack::TpopupFeedBack(TGestionnaireParams &params)
    : cb_activer(new QCheckBox(TextesGlobales::feedBack())), bt_valider(creerBouton(TextesGlobales::enregistrer()))
{
    LargeurMin = 500;
    HauteurMin = 250;
    resize(LargeurMin, HauteurMin);
    setFermerPossible(false);

    auto *Panel_contenu = new QWidget;
    StylerPanneau(Panel_contenu, FondBlanc);
    Panel_contenu->setFont(PoliceArial(12));
    QLabel *lb_titre = creerTitre(TextesGlobales::titreFeedBack());
    lb_titre->setFont(PoliceArial(19, true));
    auto *page = new QVBoxLayout(Panel_contenu);
    page->setContentsMargins(30, 10, 30, 20);
    page->addWidget(lb_titre, 1, Qt::AlignCenter);
    page->addWidget(creerPhraseFeedBack(true));
    page->addWidget(cb_activer, 1, Qt::AlignCenter);
    page->addWidget(bt_valider, 0, Qt::AlignCenter);
    setPanelContenu(Panel_contenu);

    connect(bt_valider, &TZeltoButton::clicked, this, [this, &params] {
        bt_valider->setEnabled(false);
        travailler(
            this,
            [&params, oui = cb_activer->isChecked()] {
                params.SetParams({{PARAM_STATISTIQUES, oui ? "OUI" : "NON"}});
            },
            [this](bool reussi) {
                bt_valider->setEnabled(true);
                setFermerPossible(true); // a database that is away must not lock the user in
                if (reussi)
                    Fermer();
            });
    });
}

void TpopupFeedBack::Afficher(QWidget *hote, bool coche)
{
    cb_activer->setChecked(coche);
    AfficherCentre(hote);
}
