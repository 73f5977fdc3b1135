#include "workbench/maintenance/TFormNettoyagePonctuelBase.h"

#include "controls/TLabelHTML.h"
#include "displaykit/Tpopupmessage.h"
#include "pictures/TFormG.h"
#include "resources/texts/screens/TextesEntretien.h"
#include "resources/texts/variableTexteParametrage.h"
#include "workbench/Atelier.h"
#include "workbench/maintenance/ChoixRegleNettoyage.h"
#include "workbench/options/champs.h"
#include "workbench/setup/elements.h"

TFormNettoyagePonctuelBase::TFormNettoyagePonctuelBase(Atelier &atelier)
    : PopupOperation(TexteParamNettoyage::titre(), ii_icone_BDD_nettoyer, {500, 460},
                     atelier.params.GetParam(PARAM_AIDE) == "M" ? QString() : TextesEntretien::aideNettoyage(),
                     TextesEntretien::nettoyerMaintenant())
{
    auto *choix = new ChoixRegleNettoyage(false);
    corps->addSpacing(15);
    corps->addWidget(new TLabelHTML("<b>" + TextesEntretien::nettoyagePonctuel() + "</b>"));
    corps->addWidget(choix);
    corps->addStretch();
    corps->addWidget(creerLabel(TextesEntretien::tousLesProjets(), nullptr, 12, true), 0, Qt::AlignCenter);

    connect(bt_valider, &TZeltoButton::clicked, this, [=, this, &lien = atelier.lien] {
        const QString question = remplirHTML(TexteParamNettoyage::confirmation(), {{"OPTIONCHOISI", choix->texte()}})
                                     .replace("\r\n", "<br>");
        if (Tpopupmessage::Confirmer(this, TexteParamNettoyage::titre(), question) &&
            !lien.SENDMSG(MsgServeur::NETTOYER, QString("%1/%2").arg(PROJET_SERVEUR).arg(choix->regles.checkedId())))
            Tpopupmessage::AfficherMessage(this, {}, TextesEntretien::sansServeur());
        Fermer();
    });
}
