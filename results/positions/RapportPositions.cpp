/*
 * Loads a report with its index and groups, and answers questions about it. A change of groups or
 * weights copies the whole object, reloads one part and returns the copy, so whoever holds the old
 * pointer keeps consistent data. The copies share m_lecture, hence one reading of the positions
 * serves them all. echecs gives the failed requests under a filter, and abouties takes that list
 * to find the others.
 */
#include "results/positions/RapportPositions.h"

#include "projects/chargement.h"
#include "results/positions/TEvoPosGestionGraph.h"

RapportPositions::Ptr RapportPositions::charger(SourceRequetes &base, const IdsRapport &ids, bool complet,
                                                const QString &tous)
{
    auto rapport = std::make_shared<RapportPositions>();
    rapport->ids = ids;
    rapport->complet = complet;
    // Comes first: the comparable reports, the index and the filtering of the groups are all
    // worked out from this dataset.
    Charger_Rapport(base, ids, rapport->dataset);
    rapport->comparables = TEvoPos(base, rapport->dataset);
    rapport->dataset.profondeur = TEvoPosGestionGraph::ProfondeurRapport(base, ids);
    rapport->index = IndexDataset(rapport->dataset);
    rapport->groupesMC = TGestionMC(base, ids.projet, tous);
    rapport->groupesMC.FiltrerGroupes(rapport->dataset);
    rapport->groupesURL = TGestionGroupesURL(base, ids.projet);
    return rapport;
}

RapportPositions::Ptr RapportPositions::avecGroupesMC(SourceRequetes &base) const
{
    auto rapport = std::make_shared<RapportPositions>(*this);
    // The caller doesn't give the name of the list of all keywords again; it is taken over from
    // the present groups.
    rapport->groupesMC = TGestionMC(base, ids.projet, groupesMC.tous().nom);
    rapport->groupesMC.FiltrerGroupes(dataset);
    return rapport;
}

RapportPositions::Ptr RapportPositions::avecGroupesURL(SourceRequetes &base) const
{
    auto rapport = std::make_shared<RapportPositions>(*this);
    rapport->groupesURL = TGestionGroupesURL(base, ids.projet);
    return rapport;
}

RapportPositions::Ptr RapportPositions::avecPonderations(SourceRequetes &base) const
{
    // The index is copied, not rebuilt, so the two reloads must leave engines and keywords in
    // their places.
    auto rapport = std::make_shared<RapportPositions>(*this);
    rechargerScoresOR(base, rapport->dataset);
    rechargerScoresMC(base, rapport->dataset);
    return rapport;
}

Tgroupe_ListeMC RapportPositions::listeGroupesMC() const
{
    Tgroupe_ListeMC groupes;
    for (const TListeMC &groupe : groupesMC.groupes())
        groupes.append({groupe.id, groupe.nom});
    return groupes;
}

bool RapportPositions::avecVolumes() const
{
    // -1 passes too: volume() calls it not known, but it was asked for. Only values below -1 count
    // as never asked.
    return std::ranges::any_of(dataset.motsCles, [](const Tindmc &motCle) { return motCle.volume >= -1; });
}

int RapportPositions::volume(int idMc) const
{
    // For an id outside the report the index gives -1, and value() then returns a default Tindmc
    // instead of reading out of bounds.
    return dataset.motsCles.value(index.indiceMCParId(idMc)).volume;
}

PositionsTrouvees::Ptr RapportPositions::positions(SourceRequetes &base) const
{
    // The lock is held during the whole database read, so a second caller waits and then finds the
    // result. If the read throws, the pointer stays null and the next caller tries again.
    const std::lock_guard verrou(m_lecture->verrou);
    if (!m_lecture->positions)
        m_lecture->positions = PositionsTrouvees::charger(base, ids.projet, ids.rapport);
    return m_lecture->positions;
}

QList<RequeteMotCle> RapportPositions::echecs(SourceRequetes &base, int moteur, int groupeMC,
                                              int idRapportCompare) const
{
    QList<RequeteMotCle> requetes = chargerRequetesEchouees(base, ids.projet, {ids.rapport, idRapportCompare});
    const QSet<int> duGroupe = groupesMC.IdsDuGroupe(groupeMC);
    // Engine and keyword group filter independently; a request stays only if it passes both.
    requetes.removeIf([&](const RequeteMotCle &requete) {
        return (moteur >= 1 && requete.idOr != moteur) || (groupeMC >= 1 && !duGroupe.contains(requete.idMc));
    });
    return requetes;
}

QList<RequeteMotCle> RapportPositions::abouties(int moteur, int groupeMC, const QList<RequeteMotCle> &echecs) const
{
    QSet<std::pair<int, int>> sansReponse;
    for (const RequeteMotCle &requete : echecs)
        if (requete.idRapport == ids.rapport)
            sansReponse.insert({requete.idOr, requete.idMc});
    const QSet<int> duGroupe = groupesMC.IdsDuGroupe(groupeMC);
    QList<RequeteMotCle> requetes;
    // Success is stored nowhere here, it is deduced: 2 engines and 50 keywords make 100 requests,
    // and 3 failures among them leave 97.
    for (const TindOr &interroge : dataset.moteurs)
        for (const Tindmc &motCle : dataset.motsCles)
            if ((moteur < 1 || interroge.id == moteur) && (groupeMC < 1 || duGroupe.contains(motCle.id)) &&
                !sansReponse.contains({interroge.id, motCle.id}))
                requetes.append({ids.rapport, interroge.id, motCle.id});
    return requetes;
}
