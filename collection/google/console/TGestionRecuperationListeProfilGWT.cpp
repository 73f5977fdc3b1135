#include "collection/google/console/TGestionRecuperationListeProfilGWT.h"

#include "collection/google/comptesStockes.h"
#include "collection/google/console/TAPIGoogleV3_webmastertools.h"
#include "collection/google/console/etatDuCompte.h"
#include "resources/texts/screens/TextesSearchConsole.h"

#include <QThread>

TGestionRecuperationListeProfilGWT::TGestionRecuperationListeProfilGWT(SourceRequetes &base,
                                                                       const ParametresProxy &proxy,
                                                                       std::function<void(const QString &)> journaliser,
                                                                       std::shared_ptr<ControleReseau> reseau)
    : m_base(base), m_proxy(proxy), m_journaliser(std::move(journaliser)), m_reseau(std::move(reseau))
{
}

void TGestionRecuperationListeProfilGWT::executer()
{
    for (TAPIGoogleV3_CompteGoogle &compte : chargerComptesEtApps(m_base)) {
        if (!compte.valide)
            continue;
        TAPIGoogleV3_webmastertools lecteur(m_proxy);
        lecteur.http.reseau = m_reseau;
        const QStringList sites = lecteur.getValeurs(compte);
        if (QThread::currentThread()->isInterruptionRequested())
            return;
        if (lecteur.etatRecup == TAPIGoogleV3_webmastertools::ter_ok) {
            enregistrerSitesWMT(m_base, compte.idgg, sites);
            continue;
        }
        const bool sansDroits = compte.revoque || lecteur.etatRecup == TAPIGoogleV3_webmastertools::ter_droit;
        const bool invalide = sansDroits && invaliderCompte(m_base, compte);
        m_journaliser(remplir(invalide ? TextesSearchConsole::listeRefusee() : TextesSearchConsole::listeNonLue(),
                              {{"LOGIN", compte.login}, {"RAISON", lecteur.echec}}));
    }
}
