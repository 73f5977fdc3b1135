#include "modules/indexwatch/PartieIndexation.h"

#include "controls/TZeltoComboBox.h"
#include "displaykit/zones/TUnFiltre.h"
#include "resources/texts/screens/TextesIndexation.h"
#include "runtime/text/ecritureAdresse.h"

PartieIndexation::PartieIndexation(TFramePres &ecran, const char *nom) : PartieDe(ecran, nom)
{
    m_site = filtres().ajouterListe(TextesIndexation::site(), FiltresPartie::Ordinaire, [this, &ecran] {
        changerFiltre();
        emit ecran.siteChoisi(m_site->GetValeur());
    });
    connect(&ecran, &TFramePres::siteChoisi, this, [this](int idSite) {
        if (m_site->GetValeur() == idSite)
            return;
        filtres().choisirValeur(m_site, idSite);
        oublier();
    });
}

void PartieIndexation::remplirFiltres(bool garder)
{
    filtres().remplirEtCompter(m_site,
                               lister(rapport().sites(), [](const TGPurl &site) { return adresseLisible(site.nom); }),
                               garder, rapport().sites().size());
}

int PartieIndexation::site() const
{
    return m_site->GetIndex();
}

QString PartieIndexation::nomSite() const
{
    return m_site->GetTexte();
}
