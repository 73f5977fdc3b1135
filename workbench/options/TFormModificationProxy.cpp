#include "workbench/options/TFormModificationProxy.h"

#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/Tpopupmessage.h"
#include "displaykit/travailler.h"
#include "resources/texts/screens/TextesOptions.h"
#include "runtime/web/reglagesProxy.h"
#include "workbench/TFormSlave.h"
#include "workbench/options/TFrameProxy.h"
#include "workbench/options/champs.h"

TFormModificationProxy::TFormModificationProxy(TFormSlave &lien)
    : champs(new TFrameProxy({{}, TextesProxy::authentification(), TextesProxy::utilisateur()})),
      BouttonValider(creerBouton(TextesProxy::valider()))
{
    LargeurMin = 420;
    HauteurMin = 370;
    resize(LargeurMin, HauteurMin);
    setTitre(TextesProxy::modification());
    auto *panneau = new QWidget;
    StylerPanneau(panneau, FondBlanc);
    panneau->setFont(PoliceArial(12));
    auto *page = new QVBoxLayout(panneau);
    page->setContentsMargins(30, 15, 30, 15);
    page->addWidget(champs, 1);
    page->addWidget(BouttonValider, 0, Qt::AlignHCenter);
    setPanelContenu(panneau);

    connect(champs, &TFrameProxy::change, this, [this] { FermeParEchap = false; });
    connect(BouttonValider, &TZeltoButton::clicked, this, [this, &lien] {
        if (champs->sansAdresse()) {
            Tpopupmessage::AfficherMessage(this, {}, TextesProxy::sansAdresse());
            return champs->EditProxy->setFocus();
        }
        travaillerSansFermer(
            this, [proxy = champs->RecupererValeur()] { EcrireReglagesProxy(proxy); },
            [this, &lien](bool reussi) {
                if (!reussi)
                    return;
                lien.SENDMSG(MsgServeur::PROXY);
                Resultat = true;
                Fermer();
            });
    });
}

bool TFormModificationProxy::Afficher(QWidget *controle)
{
    champs->MettreAjourValeur(LireReglagesProxy());
    FermeParEchap = true;
    return AfficherModal(controle);
}
