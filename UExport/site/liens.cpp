/*
 * Builds the report blocks on internal links, popularity, anchors, nofollow targets and keywords.
 * Each method loads its own list with base and rapport, describes a Tableau and returns it in a
 * Description under its title. The link summary adds finished rows itself. The other blocks give
 * remplir their columns and a row count, and the column callbacks turn a row number into a cell by
 * indexing the loaded list.
 */
#include "UExport/site/blocs.h"

#include "resources/texts/VariableTextAnas.h"
#include "results/site/TAnalyseListePages.h"
#include "results/site/liensInternes.h"
#include "results/site/motsCles.h"
#include "runtime/text/ecritureAdresse.h"

using namespace VariableTextAnas;

Description BlocsSite::syntheseLiens() const
{
    // The columns can stay unnamed because the header is switched off, and they need no callback
    // because the rows arrive ready-made.
    Tableau tableau{
        .classe = "tb_lsynth", .prefixeId = "ST_LS_", .avecEntete = false, .colonnes = {Colonne(), Colonne()}};
    for (const LigneSyntheseLiens &ligne : lignesSynthese(ChargerSyntheseLiensInternes(base, rapport))) {
        // Only the text after the first closing bold tag is kept, since the number is set in bold
        // here. A modele without that tag leaves the text empty.
        const CelluleBloc cellule{Fragment::reel(ligne.nombre).enGras(), Fragment(ligne.modele.section("</b>", 1))};
        // The same parity for each row, so the rows do not alternate.
        tableau.ajouter({ligne.titre, cellule}).parite = Ligne::Paire;
    }
    return Description().titre(TitresBlocs::syntheseLiens()).tableau(std::move(tableau));
}

Description BlocsSite::popularite() const
{
    using T = struct DescriptionsBlocs;
    // The limit goes to the loader, so the list is already bounded. The callbacks below index this
    // list, so its size has to be the row count given to remplir.
    const auto pages =
        TAnalyseListePages::ChargerPopularite(base, rapport, TousLesGroupes, {}, {}, LignesParListe).lignes;
    Tableau tableau{.classe = "tb_llrank", .prefixeId = "ST_LR_", .triable = true};
    tableau.remplir(
        {colonneCentree(T::titreLinkRank(), TriInitial, 250,
                        [&](int i) { return Fragment::reel(arrondir(pages[i].linkRank, 2)); }),
         {.titre = T::titrePage(), .cellule = [&](int i) { return adresseLisible(pages[i].url); }, .largeurPDF = 900},
         colonneCentree(T::entrantsInternes(), TriDecroissant, 250, [&](int i) { return pages[i].entrants; }),
         colonneCentree(T::sortantsInternes(), TriDecroissant, 250, [&](int i) { return pages[i].sortants; }),
         colonneCentree(T::sortantsExternes(), TriDecroissant, 250, [&](int i) { return pages[i].sortantsExternes; })},
        pages.size());
    Description bloc;
    bloc.titre(TitresBlocs::popularite()).texte(DescriptionsBlocs::popularite());
    // Without pages the title and text are still returned; only the table is dropped.
    return pages.isEmpty() ? bloc : bloc.tableau(std::move(tableau));
}

Description BlocsSite::ancres() const
{
    const QList<AncreDuSite> ancres = ChargerAncres(base, rapport, LignesParListe);
    Tableau tableau{.classe = "tb_lAnchor", .prefixeId = "ST_LA_", .triable = true};
    tableau.remplir(
        {{.titre = LiensInternes::ancre(), .cellule = [&](int i) { return ancres[i].texte; }},
         colonneCentree(LiensInternes::nombreDeLiens(), TriInitial, 340, [&](int i) { return ancres[i].liens; }),
         colonneCentree(LiensInternes::pagesLiantes(), TriDecroissant, 340,
                        [&](int i) { return ancres[i].pagesLiantes; }),
         colonneCentree(LiensInternes::pagesLiees(), TriDecroissant, 340, [&](int i) { return ancres[i].pagesLiees; })},
        ancres.size());
    return Description(TitresBlocs::ancres(), DescriptionsBlocs::ancres()).tableau(std::move(tableau));
}

Description BlocsSite::nofollow() const
{
    // This list has its own limit, apart from LignesParListe.
    constexpr int PagesAuPlus = 50;
    const QList<CibleNofollow> pages = ChargerLiensNOF(base, rapport, PagesAuPlus);
    // The table is returned even when no page came back, with siVide set for that case, whereas
    // popularite drops its table.
    Tableau tableau{.classe = "tb_LiensNOF", .prefixeId = "LI_NF_", .triable = true, .siVide = Presence::aucunePage()};
    tableau.remplir(
        {{.titre = LiensInternes::pageLiee(),
          .cellule = [&](int i) { return adresseLisible(pages[i].url); },
          .largeurPDF = 1500},
         colonneCentree(LiensInternes::avecNofollow(), TriInitial, 1, [&](int i) { return pages[i].avec; })},
        pages.size());
    return Description(TitresBlocs::nofollow(), DescriptionsBlocs::nofollow()).tableau(std::move(tableau));
}

static Fragment pourMille(int valeur)
{
    // A negative value is treated as no figure and gives a dash; zero is a figure and is written
    // as a number.
    return valeur < 0 ? Fragment("- ‰") : Fragment::entier(valeur, " ‰");
}

static Fragment partDesPages(double part)
{
    // Here zero itself gives the dash, unlike in pourMille. The comparison is exact, so a share of
    // 0.001 is still written as a number.
    return part == 0 ? Fragment("- %") : Fragment::reel(part, " %");
}

Description BlocsSite::motsCles() const
{
    const QList<MotDuSite> mots = ChargerMotsClesSite(base, rapport).lignes;
    // nombre serves the columns with bare values, part the three whose cells carry a unit or a
    // dash from pourMille or partDesPages. A new column should follow the same split.
    const QString nombre = "PR qxtb_trieDesc", part = "qxtb_data-PR qxtb_trieDesc";
    Tableau tableau{.classe = "tb_ContKW", .prefixeId = "ST_MC_", .triable = true};
    tableau.remplir(
        {colonneCentree("", nombre, 150, [&](int i) { return mots[i].rang; }),
         {.titre = MotsCles::mot(), .cellule = [&](int i) { return mots[i].mot; }},
         colonneCentree(MotsCles::poids(), nombre, 200, [&](int i) { return mots[i].poids; }),
         colonneCentree(MotsCles::densitePonderee(), part, 220,
                        [&](int i) { return pourMille(mots[i].densitePonderee); }),
         colonneCentree(MotsCles::occurrences(), nombre, 235, [&](int i) { return mots[i].occurrences; }),
         colonneCentree(MotsCles::densite(), part, 210, [&](int i) { return pourMille(mots[i].densite); }),
         colonneCentree(MotsCles::nbPages(), nombre, 210, [&](int i) { return mots[i].pages; }),
         colonneCentree(MotsCles::partPages(), part, 210, [&](int i) { return partDesPages(mots[i].partDesPages); })},
        mots.size());
    return Description(TitresBlocs::motsCles(), DescriptionsBlocs::motsCles()).tableau(std::move(tableau));
}
