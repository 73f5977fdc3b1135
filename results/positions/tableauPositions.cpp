#include "results/positions/tableauPositions.h"

#include "resources/texts/VariableText.h"

namespace {
// A filter with its groups looked up.
class Tamis
{
public:
    Tamis(const RapportPositions &rapport, const FiltrePositions &filtre) : m_filtre(filtre)
    {
        if (filtre.motCle < 0)
            m_motsCles = rapport.groupesMC.IdsDuGroupe(-filtre.motCle);
        for (const TGestionUnGroupeURL &groupe : rapport.groupesURL.groupes())
            if (groupe.id == -filtre.site)
                m_pages = &groupe;
    }

    bool requete(int idOr, int idMc) const
    {
        return (m_filtre.moteur < 1 || idOr == m_filtre.moteur) &&
               (m_filtre.motCle < 0 ? m_motsCles.contains(idMc) : m_filtre.motCle == 0 || idMc == m_filtre.motCle);
    }
    bool adresse(int idUrl, const QString &url) const
    {
        return m_filtre.site > 0 ? idUrl == m_filtre.site : !m_pages || m_pages->TesterURL(url);
    }
    bool rang(int position) const
    {
        const auto &rang = m_filtre.rang;
        return !rang || (rang->auMoins ? position >= rang->borne : position <= rang->borne);
    }

private:
    FiltrePositions m_filtre;
    QSet<int> m_motsCles;
    const TGestionUnGroupeURL *m_pages = nullptr; // a group that is gone lets every page pass
};

// Numbers the combinations site after site, then by engine and keyword; -1 for one that the report doesn't name.
qsizetype combinaison(const RapportPositions &rapport, int idUrl, int idOr, int idMc)
{
    const int site = rapport.index.indiceURLParId(idUrl), moteur = rapport.index.indiceORParId(idOr),
              motCle = rapport.index.indiceMCParId(idMc);
    if (site < 0 || moteur < 0 || motCle < 0)
        return -1;
    return (site * rapport.dataset.moteurs.size() + moteur) * rapport.dataset.motsCles.size() + motCle;
}

LignePosition ligneVide(const TdatasetOR &dataset, qsizetype combinaison)
{
    const Tindmc &motCle = dataset.motsCles[combinaison % dataset.motsCles.size()];
    combinaison /= dataset.motsCles.size();
    const TindOr &moteur = dataset.moteurs[combinaison % dataset.moteurs.size()];
    const TindUrl &site = dataset.urls[combinaison / dataset.moteurs.size()];
    return {0, moteur.id, motCle.id, site.id, moteur.nom, motCle.mc, site.url, {}, {}};
}
} // namespace

QString LignePosition::absence() const
{
    return echec ? VariableText::Graphiques::incident() : VariableText::Libelles::pasDeResultat();
}

QList<LignePosition> RemplirTableauPositions(const RapportPositions &rapport, const PositionsTrouvees &trouvees,
                                             const FiltrePositions &filtre)
{
    const TdatasetOR &dataset = rapport.dataset;
    const Tamis tamis(rapport, filtre);
    std::vector<bool> classee(dataset.urls.size() * dataset.moteurs.size() * dataset.motsCles.size());
    QList<LignePosition> lignes;
    for (const TindPos &p : trouvees.positions) {
        const qsizetype n = combinaison(rapport, p.idurl, p.idor, p.idmc);
        if (n < 0 || !tamis.rang(p.position))
            continue;
        classee[n] = true;
        if (!tamis.requete(p.idor, p.idmc) || !tamis.adresse(p.idurl, p.urldet))
            continue;
        LignePosition &ligne = lignes.emplaceBack(ligneVide(dataset, n));
        ligne.position = p.position;
        ligne.page = p.urldet.trimmed();
        ligne.titre = p.titre.trimmed();
    }
    for (size_t n = 0; filtre.avecVides && n < classee.size(); ++n) {
        if (classee[n])
            continue;
        LignePosition vide = ligneVide(dataset, n);
        vide.echec = trouvees.echecs.contient(vide.idor, vide.idmc);
        if (tamis.requete(vide.idor, vide.idmc) && tamis.adresse(vide.idurl, vide.site))
            lignes << vide;
    }
    return lignes;
}

QList<LignePosition> RemplirTableauCSVPositions(const RapportPositions &rapport, const PositionsTrouvees &trouvees)
{
    FiltrePositions toutes;
    toutes.avecVides = true;
    QList<LignePosition> lignes = RemplirTableauPositions(rapport, trouvees, toutes);
    std::ranges::stable_sort(lignes, {}, [&rapport](const LignePosition &ligne) {
        return combinaison(rapport, ligne.idurl, ligne.idor, ligne.idmc);
    });
    return lignes;
}
