#include "UExport/backlinks/blocs.h"
#include "resources/texts/VariableTextNoto.h"
#include "results/backlinks/UBacklink.h"
#include "runtime/arrondis.h"

namespace BlocsLiens {
namespace {
constexpr int MaxLignes = 25;

Description entete(const Contexte &c, AxeLiens axe, const QString &site)
{
    using T = struct TitresRapportNoto;
    using A = struct AidesRapportNoto;
    static const std::pair<TexteParMode, TexteParMode> textes[] = {
        {{T::detailSites, T::detailSitesG, T::detailSitesP}, {A::detailSites, A::detailSitesG, A::detailSitesP}},
        {{T::detailPages, T::detailPagesG, T::detailPagesP}, {A::detailPages, A::detailPagesG, A::detailPagesP}},
        {{T::detailAncres, T::detailAncresG, T::detailAncresP}, {A::detailAncres, A::detailAncresG, A::detailAncresP}},
        {{T::detailPageRank, T::detailPageRankG, T::detailPageRankP},
         {A::detailPageRank, A::detailPageRankG, A::detailPageRankP}}};
    const auto &[titre, aide] = textes[int(axe)];
    return c.entete(titre(c.mode), aide(c.mode), site);
}

CelluleBloc cellule(ModeLiens mode, const MesureLiens &mesure, const MesuresLiens &groupe, const MesuresLiens &totaux)
{
    const double valeur = arrondir(groupe.*mesure.champ, 2);
    if (!mesure.estQuantite())
        return Fragment::reel(valeur, mesure.format == MesureLiens::Pourcent ? " %" : "");
    if (mode != ModeLiens::Tous)
        return Fragment::difference(valeur, mode == ModeLiens::Gagnes);
    const double total = totaux.*mesure.champ;
    return {Fragment::reel(valeur), total == 0 ? Fragment::remarque(" 0 %")
                                               : Fragment::remarque(partEnPourCent(groupe.*mesure.champ, total), " %")};
}

QString titreCourt(const MesureLiens &mesure)
{
    return mesure.id == MesureLiens::Dispersion        ? TextesEcranNoto::courtDispersion()
           : mesure.id == MesureLiens::DiversiteAncres ? TextesEcranNoto::courtDiversiteAncres()
                                                       : QString();
}

Tableau tableau(const Contexte &c, const DemandeLiens &demande, const QList<GroupeLiens> &groupes, bool avecPR)
{
    const AxeLiens axe = demande.axe;
    const MesuresLiens totaux = c.source.qualite(c.base).mesures(c.mode, demande.site).value_or(MesuresLiens());
    Tableau tableau{.classe = "tPopDet", .prefixeId = "POPDet_", .triable = true};
    int numero = 0; // a column left out for want of PageRanks keeps its number
    const auto ajouter = [&](Colonne colonne) {
        if (axe == AxeLiens::PageRank)
            colonne.largeurPDF = 1;
        tableau.remplir({std::move(colonne).numerotee(++numero)});
    };

    if (axe != AxeLiens::PageRank)
        ajouter({.titre = titreGroupes(axe),
                 .cellule = [&](int i) { return nomGroupe(c.rapport(), demande, groupes[i]); }});
    if (axe != AxeLiens::Ancres)
        ajouter(colonneCentree(TextesEcranNoto::colonnePageRank(), "qxtb_data-PR qxtb_trieDesc", 170,
                               [&](int i) { return Fragment::noteSur10(groupes[i].pr); })
                    .abregee(TextesEcranNoto::courtPageRank())
                    .si(avecPR));
    for (const MesureLiens &mesure : mesuresLiens()) {
        if (!mesure.utilePour(axe) && (c.pdf || axe == AxeLiens::Sites))
            continue;
        // Most links first, as the text says; lost ones count below 0.
        const QString premierTri = mesure.id != MesureLiens::Liens || axe == AxeLiens::PageRank ? ""
                                   : c.mode == ModeLiens::Perdus                                ? " qxtb_defautSortAsc"
                                                                 : " qxtb_defautSortDesc";
        ajouter(colonneCentree(mesure.nom(), "qxtb_data-Evo qxtb_trieDesc" + premierTri,
                               mesure.estQuantite() ? 240 : 170,
                               [&](int i) { return cellule(c.mode, mesure, groupes[i].mesures, totaux); })
                    .abregee(titreCourt(mesure))
                    .si(avecPR || mesure.id != MesureLiens::LinkJuice));
    }
    tableau.remplir({}, groupes.size());
    return tableau;
}
} // namespace

Description detail(const Contexte &c, AxeLiens axe)
{
    const QList<TindUrl> &sites = c.rapport().sites();
    const DemandeLiens demande{0, c.mode, axe};
    QList<GroupeLiens> groupes;
    if (!sites.isEmpty())
        groupes = getTableauAnalyse(c.base, c.rapport(), demande);
    if (axe == AxeLiens::Sites && c.mode != ModeLiens::Tous)
        groupes.removeIf([](const GroupeLiens &groupe) { return !groupe.entier; });
    groupes = groupes.mid(0, MaxLignes);

    const bool avecPR = std::ranges::any_of(groupes, [](const GroupeLiens &groupe) { return groupe.pr >= 0; });
    if (axe == AxeLiens::PageRank && !avecPR)
        return {};
    Description description = entete(c, axe, sites.value(0).url);
    return groupes.isEmpty() ? description.message(TextesListeVideNoto::aucuneValeur())
                             : description.tableau(tableau(c, demande, groupes, avecPR));
}

} // namespace BlocsLiens
