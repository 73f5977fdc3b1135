#include "modules/indexwatch/PartieIndexation.h"

#include "controls/TZeltoComboBox.h"
#include "displaykit/zones/TUnFiltre.h"
#include "resources/texts/screens/TextesIndexation.h"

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
    QList<Choix> sites;
    for (const TGPurl &site : rapport().sites())
        sites.append({site.nom, site.id});
    filtres().remplir(m_site, sites, garder);
    filtres().de(m_site)->SetIconeEtat(sites.size());
}

int PartieIndexation::site() const
{
    return m_site->GetIndex();
}

QString PartieIndexation::nomSite() const
{
    return m_site->GetTexte();
}
