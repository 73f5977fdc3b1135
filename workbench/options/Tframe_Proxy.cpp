#include "workbench/options/Tframe_Proxy.h"

#include "displaykit/Tpopupmessage.h"
#include "resources/texts/screens/TextesOptions.h"
#include "resources/texts/screens/TextesReseau.h"
#include "resources/texts/variableTexteParametrage.h"
#include "runtime/reglageMachine.h"
#include "runtime/web/causeReseau.h"
#include "runtime/web/reglagesProxy.h"
#include "workbench/Atelier.h"
#include "workbench/options/TFrameProxy.h"
#include "workbench/options/champs.h"
#include "workbench/setup/elements.h"

Tframe_Proxy::Tframe_Proxy(Atelier &atelier)
    : PageAvecEssai(atelier),
      champs(new TFrameProxy({TextesProxy::titre(), TextesOptions::identification(), TextesOptions::utilisateur()})),
      Panel1(new QWidget)
{
    auto *essai = new QVBoxLayout(Panel1);
    essai->setContentsMargins(0, 0, 0, 0);
    essai->addWidget(rangee({bt_TestConnexion, creerLabel(TextesProxy::rappel(), nullptr)}));
    essai->addWidget(lb_result);
    essai->addStretch();
    champs->setMinimumHeight(290);
    corps->addWidget(champs);
    corps->addWidget(Panel1, 1);
    Panel1->hide();
    connect(champs, &TFrameProxy::change, this, [this] { demanderEssai(true); });
}

void Tframe_Proxy::Charger()
{
    charger<ParametresProxy>(LireReglagesProxy, [this](const ParametresProxy &proxy) {
        champs->MettreAjourValeur(proxy);
        demanderEssai(false);
    });
}

void Tframe_Proxy::demanderEssai(bool demande)
{
    interrompre();
    Panel1->setVisible(demande);
    bt_valider->hide();
}

PageOptions::Enregistrement Tframe_Proxy::Enregistrer()
{
    if (champs->sansAdresse()) {
        Tpopupmessage::AfficherMessage(parentWidget(), {}, TextesProxy::sansAdresse());
        return {};
    }
    return {[proxy = champs->RecupererValeur()] { EcrireReglagesProxy(proxy); },
            [this] {
                demanderEssai(false);
                atelier.lien.SENDMSG(MsgServeur::PROXY);
            }};
}

// Empty after success.
static QString essayerProxy(const ParametresProxy &proxy)
{
    const QString adresse = reglageMachine("URLTESTPROXY");
    const ReponseWeb reponse =
        RequeteWeb(adresse.isEmpty() ? "https://www.google.com/robots.txt" : adresse).proxy(proxy).executer();
    if (!reponse.erreur.isEmpty() || reponse.statut < 400)
        return reponse.erreur;
    return causeAvecDetails(reponse.statutProxy == 407 ? TextesReseau::proxyRefuse() : QString(),
                            QString("HTTP %1").arg(reponse.statut));
}

void Tframe_Proxy::tester()
{
    bt_valider->hide();
    if (champs->sansAdresse())
        return conclure(false, TextesProxy::sansAdresse(), champs->EditProxy);
    essayer<QString>([proxy = champs->RecupererValeur()] { return essayerProxy(proxy); },
                     [this](const QString &cause) {
                         bt_valider->setVisible(cause.isEmpty());
                         conclure(cause.isEmpty(), cause.isEmpty() ? TexteParamProxy::reussie()
                                                                   : TexteParamProxy::echouee() + " (" + cause + ')');
                     });
}
