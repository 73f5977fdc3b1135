/*
 * Describes the columns of the link analysis tables as data: a title, a visibility and a function
 * that makes the cell of a row on demand. Both builders start with the name and the PageRank and
 * then add a column for each entry of mesuresLiens(). Columns that make no sense for a mode or an
 * axis are made invisible rather than left out, so positions stay the same. The cell functions
 * hold their own copies of the pointers and lists they need and can run after the builder has
 * returned.
 */
#include "modules/backlinks/analysis/colonnes.h"

#include "modules/backlinks/cellules.h"
#include "resources/texts/VariableTextNoto.h"
#include "resources/texts/VariableTexteCommunes.h"

namespace {
Cellule celluleSynthese(const TBacklink_Qualite &qualite, ModeLiens mode, int site, const MesureLiens &mesure)
{
    const std::optional<MesuresLiens> &mesures = qualite.mesures(mode, site);
    // A site without measures in this mode gets the "not available" text and no evolution, rather
    // than zeros.
    if (!mesures)
        return CustomCellDrawEvolution(TexteEtatValeur::nonDisponible(), {}, EvolutionReelle, 30, "BS");
    const QString texte = texteMesure(mesure, mesure.valeur(*mesures), mode);
    const std::optional<double> variation = qualite.variation(mode, site, mesure);
    // A percentage that moved carries its own sign and unit: 2.5 becomes "+2.5 %" in style "+BS",
    // and -3 becomes "-3 %" in "-BS", where the minus comes from the number itself. A variation
    // that is zero or missing goes on to the last return.
    if (mesure.format == MesureLiens::Pourcent && variation.value_or(0) != 0) {
        const bool hausse = *variation > 0;
        return CustomCellDrawEvolution(texte, (hausse ? "+" : "") + texteNombre(*variation) + " %", EvolutionSigne, 30,
                                       hausse ? "+BS" : "-BS");
    }
    // A missing variation leaves the second text empty, while zero is written as "0". Lost links
    // use the inverse evolution, as a rise in losses is not an improvement.
    return CustomCellDrawEvolution(texte, variation ? texteNombre(*variation) : QString(),
                                   mode == ModeLiens::Perdus ? EvolutionInverse : EvolutionReelle, 30, "BS");
}

Cellule celluleNom(const RapportLiens &rapport, const DemandeLiens &demande, const GroupeLiens &groupe)
{
    using T = struct TextesEcranNoto;
    const QString nom = nomGroupe(rapport, demande, groupe);
    // Groups that are not `entier` show their name alone; the others get a label for a site or
    // page that is wholly new or gone.
    if (!groupe.entier)
        return CustomCellDraw(nom, demande.axe == AxeLiens::PageRank ? CellulePageRank : CelluleTexteCourt, "BS");
    const bool site = demande.axe == AxeLiens::Sites;
    if (demande.mode == ModeLiens::Gagnes)
        return CustomCellDrawEvolution(nom, site ? T::nouveauSite() : T::nouvellePage(), EvolutionNouveau, 50, "BS");
    // Reached by each mode except Gagnes, so `entier` is expected just for gained and lost links.
    return CustomCellDrawEvolution(nom, site ? T::sitePerdu() : T::pagePerdue(), EvolutionDisparu, 50, "BS");
}
} // namespace

QList<ColonneTableau> colonnesSynthese(const RapportLiens::Ptr &rapport, const Qualite &qualite, ModeLiens mode,
                                       int premier)
{
    const bool avecPR = qualite->avecPageRank(mode);
    QList<ColonneTableau> colonnes{{.titre = TextesGraphNoto::site(),
                                    .cellule =
                                        [=](int i) {
                                            // Row `i` stands for site premier + i: with `premier`
                                            // at 1, row 0 shows site 1. The other cells of the row
                                            // use the same shift.
                                            return CustomCellDraw(rapport->nomSite(premier + i), CelluleSerie,
                                                                  QString::number(premier + i));
                                        },
                                    .largeur = ColonneTableau::ResteEntier},
                                   {TextesEcranNoto::colonnePageRank(),
                                    [=](int i) { return cellulePageRank(rapport->sites()[premier + i].pr); }, avecPR}};
    // The cell functions keep a reference to `mesure`, so the entries of mesuresLiens() have to
    // outlive the columns.
    for (const MesureLiens &mesure : mesuresLiens())
        colonnes.append(
            {.titre = mesure.id == MesureLiens::Dispersion ? TextesEcranNoto::dispersionAbregee() : mesure.nom(),
             .cellule = [=, &mesure](int i) { return celluleSynthese(*qualite, mode, premier + i, mesure); },
             .visible = avecPR || mesure.id != MesureLiens::LinkJuice,
             .aide = mesure.aide(),
             .cede = true,
             .cle = mesure.id});
    return colonnes;
}

QList<ColonneTableau> colonnesDetail(const RapportLiens::Ptr &rapport, const Qualite &qualite,
                                     const DemandeLiens &demande, const QList<GroupeLiens> &groupes)
{
    const bool avecPR = qualite->avecPageRank(demande.mode);
    // The totals of the whole site, against which celluleGroupe() sets each group's share; without
    // measures they are default-constructed.
    const MesuresLiens totaux = qualite->mesures(demande.mode, demande.site).value_or(MesuresLiens());
    QList<ColonneTableau> colonnes{
        {.titre = titreGroupes(demande.axe),
         .cellule = [=](int i) { return celluleNom(*rapport, demande, groupes[i]); },
         .largeur = ColonneTableau::Reste,
         .recherche = demande.axe == AxeLiens::PageRank ? std::nullopt : std::optional(RechercheTableau::ApresTitre)},
        {TextesEcranNoto::colonnePageRank(), [=](int i) { return cellulePageRank(groupes[i].pr); },
         avecPR && demande.axe == AxeLiens::Sites}};
    for (const MesureLiens &mesure : mesuresLiens())
        colonnes.append(
            {.titre = mesure.nom(),
             .cellule = [=, &mesure](int i) { return celluleGroupe(mesure, groupes[i], totaux, demande.mode, "BS"); },
             .visible = mesure.utilePour(demande.axe) && (avecPR || mesure.id != MesureLiens::LinkJuice),
             .aide = mesure.aide(),
             .cle = mesure.id});
    return colonnes;
}
