#include "UExport/site/blocs.h"

#include "resources/texts/VariableTextAnas.h"
#include "results/site/TAnalyseListePages.h"
#include "results/site/liensInternes.h"
#include "results/site/motsCles.h"

using namespace VariableTextAnas;

Description BlocsSite::syntheseLiens() const
{
    const SyntheseLiens synthese = ChargerSyntheseLiensInternes(base, rapport);
    Tableau tableau{
        .classe = "tb_lsynth", .prefixeId = "ST_LS_", .avecEntete = false, .colonnes = {Colonne(), Colonne()}};
    // The texts are the screen's: a bold number, then its unit.
    const auto ajouter = [&](const QString &libelle, double valeur, const QString &modele) {
        const CelluleBloc cellule{Fragment::reel(valeur).enGras(), Fragment(modele.section("</b>", 1))};
        tableau.ajouter({libelle, cellule}).parite = Ligne::Paire;
    };
    ajouter(LiensInternes::total(), synthese.liens, LiensInternes::nbLiens());
    ajouter(LiensInternes::moyenne(), synthese.liensParPage, LiensInternes::nbParPage());
    ajouter(LiensInternes::ancres(), synthese.ancres, LiensInternes::nbAncres());
    ajouter(LiensInternes::nofollow(), synthese.nofollow, LiensInternes::nbNofollow());
    return Description().titre(TitresBlocs::syntheseLiens()).tableau(std::move(tableau));
}

Description BlocsSite::popularite() const
{
    Tableau tableau{.classe = "tb_llrank", .prefixeId = "ST_LR_", .triable = true};
    tableau.colonnes = {colonneCentree(DescriptionsBlocs::titreLinkRank(), TriInitial, 250),
                        {.titre = DescriptionsBlocs::titrePage(), .largeurPDF = 900},
                        colonneCentree(DescriptionsBlocs::entrantsInternes(), TriDecroissant, 250),
                        colonneCentree(DescriptionsBlocs::sortantsInternes(), TriDecroissant, 250),
                        colonneCentree(DescriptionsBlocs::sortantsExternes(), TriDecroissant, 250)};
    const auto pages = TAnalyseListePages::ChargerPopularite(base, rapport, TousLesGroupes, {}, {}, LignesParListe);
    for (const TAnalysePage &page : pages.lignes)
        tableau.ajouter({Fragment::reel(arrondir(page.linkRank, 2)), page.url, Fragment::entier(page.entrants),
                         Fragment::entier(page.sortants), Fragment::entier(page.sortantsExternes)});
    Description bloc;
    bloc.titre(TitresBlocs::popularite()).texte(DescriptionsBlocs::popularite());
    return pages.lignes.isEmpty() ? bloc : bloc.tableau(std::move(tableau));
}

Description BlocsSite::ancres() const
{
    Tableau tableau{.classe = "tb_lAnchor", .prefixeId = "ST_LA_", .triable = true};
    tableau.colonnes = {{.titre = LiensInternes::ancre()},
                        colonneCentree(LiensInternes::nombreDeLiens(), TriInitial, 340),
                        colonneCentree(LiensInternes::pagesLiantes(), TriDecroissant, 340),
                        colonneCentree(LiensInternes::pagesLiees(), TriDecroissant, 340)};
    for (const AncreDuSite &ancre : ChargerAncres(base, rapport, LignesParListe))
        tableau.ajouter({ancre.texte, Fragment::entier(ancre.liens), Fragment::entier(ancre.pagesLiantes),
                         Fragment::entier(ancre.pagesLiees)});
    return Description().titre(TitresBlocs::ancres()).texte(DescriptionsBlocs::ancres()).tableau(std::move(tableau));
}

Description BlocsSite::nofollow() const
{
    constexpr int PagesAuPlus = 50;
    Tableau tableau{.classe = "tb_LiensNOF", .prefixeId = "LI_NF_", .triable = true, .siVide = Presence::aucunePage()};
    tableau.colonnes = {{.titre = LiensInternes::pageLiee(), .largeurPDF = 1500},
                        colonneCentree(LiensInternes::avecNofollow(), TriInitial)};
    for (const CibleNofollow &page : ChargerLiensNOF(base, rapport, PagesAuPlus))
        tableau.ajouter({page.url, Fragment::entier(page.avec)});
    return Description()
        .titre(TitresBlocs::nofollow())
        .texte(DescriptionsBlocs::nofollow())
        .tableau(std::move(tableau));
}

static Fragment pourMille(int valeur)
{
    return valeur < 0 ? Fragment("- ‰") : Fragment::entier(valeur, " ‰");
}

Description BlocsSite::motsCles() const
{
    const QString nombre = "PR qxtb_trieDesc", part = "qxtb_data-PR qxtb_trieDesc";
    Tableau tableau{.classe = "tb_ContKW", .prefixeId = "ST_MC_", .triable = true};
    tableau.colonnes = {colonneCentree("", nombre, 150),
                        {.titre = MotsCles::mot()},
                        colonneCentree(MotsCles::poids(), nombre, 200),
                        colonneCentree(MotsCles::densitePonderee(), part, 220),
                        colonneCentree(MotsCles::occurrences(), nombre, 235),
                        colonneCentree(MotsCles::densite(), part, 210),
                        colonneCentree(MotsCles::nbPages(), nombre, 210),
                        colonneCentree(MotsCles::partPages(), part, 210)};
    for (const MotDuSite &mot : ChargerMotsClesSite(base, rapport).lignes)
        tableau.ajouter({Fragment::entier(mot.rang), mot.mot, Fragment::entier(mot.poids),
                         pourMille(mot.densitePonderee), Fragment::entier(mot.occurrences), pourMille(mot.densite),
                         Fragment::entier(mot.pages),
                         mot.partDesPages == 0 ? Fragment("- %") : Fragment::reel(mot.partDesPages, " %")});
    return Description()
        .titre(TitresBlocs::motsCles())
        .texte(DescriptionsBlocs::motsCles())
        .tableau(std::move(tableau));
}
