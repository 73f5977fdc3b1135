#include "results/backlinks/TBacklink_Qualite.h"

#include "querystores/SQL_popularite.h"
#include "results/backlinks/releves.h"
#include "runtime/arrondis.h"

TBacklink_Qualite::TBacklink_Qualite(SourceRequetes &base, const RapportLiens &rapport) : m_sites(rapport.sites())
{
    const int precedent = verifierSynthese(base, rapport.ids.projet, rapport.ids.rapport);
    m_comparable = precedent != -1;
    m_actuel = lire(base, rapport, rapport.ids.rapport, precedent);
    if (m_comparable)
        m_precedent = lire(base, rapport, precedent, verifierSynthese(base, rapport.ids.projet, precedent));
}

TBacklink_Qualite::ParMode TBacklink_Qualite::lire(SourceRequetes &base, const RapportLiens &rapport, int idRapport,
                                                   int precedent)
{
    ParMode modes;
    for (auto &sites : modes)
        sites.resize(rapport.sites().size());
    TZeltoQuery q = base.Open(SQL_popularite::lire_synthese,
                              valeursReleve(rapport.ids.projet, idRapport).entier("IDPREC", precedent));
    while (q.suivante()) {
        const qsizetype mode = QStringView(u"TGP").indexOf(q.texte("typeval"));
        const int site = rapport.dataset.IndiceURL(q.entier("ids"));
        if (mode >= 0 && site >= 0)
            modes[mode][site] = MesuresLiens{
                q.reel("nbliens"),           q.reel("nbsitesliants"), q.reel("dispersion"),      q.reel("nbpagesliees"),
                q.reel("tauxliensprofonds"), q.reel("nbancres"),      q.reel("diversiteancres"), q.reel("linkjuice")};
    }
    return modes;
}

std::optional<double> TBacklink_Qualite::variation(ModeLiens mode, int site, const MesureLiens &mesure) const
{
    const std::optional<MesuresLiens> &actuelles = mesures(mode, site), avant = m_precedent[int(mode)].value(site);
    if (!actuelles || !avant)
        return std::nullopt;
    return arrondir(mesure.valeur(*actuelles) - mesure.valeur(*avant), mesure.decimales());
}

bool TBacklink_Qualite::recoitLinkJuice(ModeLiens mode, int site) const
{
    return mesures(mode, site) && mesuresLiens()[MesureLiens::LinkJuice].valeur(*mesures(mode, site)) > 0;
}

bool TBacklink_Qualite::avecLinkJuice(ModeLiens mode) const
{
    for (int site = 0; site < m_sites.size(); ++site)
        if (recoitLinkJuice(mode, site))
            return true;
    return false;
}

bool TBacklink_Qualite::avecPageRank(ModeLiens mode) const
{
    for (int site = 0; site < m_sites.size(); ++site)
        if (m_sites[site].pr >= 0 && recoitLinkJuice(mode, site))
            return true;
    return false;
}
