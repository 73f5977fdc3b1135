/*
 * Counts the lines or words under each kind of tag for the compared pages and shows the counts as
 * a table. `lignesParBalise` and `motsParBalise` share one counting helper, which gets the counter
 * to call as a member pointer. Their lists go to `remplirComptes`, which makes a column of each
 * entry and a row of each page.
 */
#include "modules/pageaudit/comptesPages.h"

#include "controls/UZeltoCommun.h"
#include "controls/ouvrirAdresse.h"
#include "results/page/tableauContenu.h"
#include "runtime/text/ecritureAdresse.h"

using Repartition = TRepartitionContenuParBalise;

static QList<ComptePages> compter(const Comparaison &pages, std::span<const ZonePage> zones,
                                  int (Repartition::*nombre)(ZonePage) const)
{
    // Each page is split by tag once, before the zones are walked. The counts of every zone come
    // in the order of `pages`, so index i means the same page throughout.
    QList<Repartition> repartitions;
    for (const TGestionAnaPages::Page &page : pages)
        repartitions.append(Repartition(page->analyse()));
    QList<ComptePages> comptes;
    for (const ZonePage zone : zones) {
        comptes.append({nomBalise(zone), {}});
        for (const Repartition &repartition : std::as_const(repartitions))
            comptes.last().nombres += (repartition.*nombre)(zone);
    }
    return comptes;
}

QList<ComptePages> lignesParBalise(const Comparaison &pages)
{
    return compter(pages, ZONES_BALISES, &Repartition::lignes);
}

QList<ComptePages> motsParBalise(const Comparaison &pages)
{
    static constexpr ZonePage TOUTES[] = {ZonePage::Toutes};
    // The total comes first: key 0 is all words and key k is `ZONES_BALISES[k - 1]`.
    return compter(pages, TOUTES, &Repartition::mots) + compter(pages, ZONES_BALISES, &Repartition::mots);
}

void remplirComptes(TableauResultats &tableau, const QString &titre, const Comparaison &pages,
                    const QList<ComptePages> &comptes, const std::function<void(int compte)> &choisir, int premiere)
{
    // The capture copies `pages`, so the cells can still be drawn after this function has
    // returned. With `premiere` 0 the second row is styled as URL 2, with 1 the first row is.
    const auto adresse = [=](int i) {
        return CustomCellDraw(adresseLisible(pages[i]->url()), CelluleEtat, premiere + i == 1 ? "BS2" : "BS");
    };
    QList<ColonneTableau> colonnes{
        {.titre = titre, .cellule = adresse, .largeur = ColonneTableau::Reste, .clic = [=](int i) {
             ouvrirAdresse(pages[i]->adresse());
         }}};
    const QFontMetrics mesure(PoliceArial(11, true));
    // A column is as wide as its title plus 20, but at least 60: a title of 30 gives 60, one of 90
    // gives 110.
    for (int c = 0; c < comptes.size(); ++c)
        colonnes.append({.titre = comptes[c].titre,
                         .cellule = [compte = comptes[c]](int i) { return celluleNombre(compte.nombres[i]); },
                         .largeur = std::max(60, mesure.horizontalAdvance(comptes[c].titre) + 20),
                         .alignement = AlignerDroite,
                         .cle = c,
                         .choisir = choisir ? [=] { choisir(c); } : std::function<void()>()});
    tableau.remplir(colonnes, pages.size());
}
