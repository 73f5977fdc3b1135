/*
 * Turns the word counts of one zone of a page into a table of rounded figures, the heaviest first.
 * The classement is weighted and ranked once for the rows of single words, then again before the
 * expressions are sought in it, and the two runs of rows are merged. The other functions read such
 * a table, name a zone, or count a page's lines and words by zone straight from its lines.
 */
#include "results/page/tableauContenu.h"

#include "collection/pages/expressions.h"
#include "resources/texts/VariableTextAnap.h"
#include "resources/texts/screens/TextesPage.h"
#include "results/page/TGestionRecuperationUnePage.h"
#include "runtime/arrondis.h"

// parUnite is the number of steps in one per cent: 1 of 3 gives 33.33 with 100 and 33.3 with 10. A
// total of 0 gives 0 instead of a division by zero.
static double pourcent(double part, double total, int parUnite)
{
    return total > 0 ? arrondir(part / total * (100 * parUnite)) / parUnite : 0;
}

QString ValeursMotCle::texteDensitePonderee() const
{
    return texteDecimal(densitePonderee, 2) + " %";
}

QString ValeursMotCle::texteDensite() const
{
    return texteDecimal(densite, 1) + " %";
}

TTableauContenu tableauContenu(const Tan &page, ZonePage zone, const Corpus *corpus)
{
    ClassementMots classement(page, zone);
    const auto pondererEtClasser = [&] {
        if (corpus)
            ponderationCorpus(classement, *corpus);
        classement.classerMots();
    };
    pondererEtClasser();

    TTableauContenu tableau;
    // The total is copied here, after the first weighting, so that the second one doesn't change
    // what the shares of the expressions are measured against.
    const auto ajouter = [&, total = classement.GetMaxScore()](const Tpage_Mot &mot) {
        const double poids = arrondir(mot.poids);
        // Spaces plus one: an expression of 3 words found twice stands for 6 words.
        const double mots = double(mot.occurrences) * double(mot.texte.count(u' ') + 1);
        // An expression may have more words than the text has significant ones, and weigh more than these together.
        const double significatifs = classement.Get_MOTCLESIGNIFICATIF();
        tableau.push_back({mot.texte, qint64(poids), pourcent(std::min(poids, total), total, 100), mot.occurrences,
                           pourcent(std::min(mots, significatifs), significatifs, 10)});
    };
    for (const int numero : classement.ordre())
        if (!classement.getMot(numero).ignore)
            ajouter(classement.getMot(numero));
    const qsizetype nombreDeMots = std::ssize(tableau);

    // Rarity counts twice in the choice of the words that expressions are built around.
    pondererEtClasser();
    const std::vector<Tpage_Mot> expressions = chercherExpressions(classement);
    tableau.reserve(tableau.size() + expressions.size());
    for (const Tpage_Mot &expression : expressions)
        ajouter(expression);
    // Both runs must already be sorted by falling weight, or the merge gives a wrong order. At
    // equal weight the single word stays before the expression.
    std::ranges::inplace_merge(tableau, tableau.begin() + nombreDeMots, std::greater(), &ValeursMotCle::poids);
    return tableau;
}

ValeursMotCle valeursMotCle(const TTableauContenu &tableau, const QString &motCle)
{
    const auto ligne = std::ranges::find(tableau, motCle, &ValeursMotCle::texte);
    return ligne == tableau.end() ? ValeursMotCle{motCle} : *ligne;
}

QString nomBalise(ZonePage zone)
{
    switch (zone) {
    case ZonePage::Toutes:
        return textesSynthese::toutesBalises();
    case ZonePage::Titre:
        return "TITLE";
    case ZonePage::Texte:
        return TextesPage::baliseTexte();
    case ZonePage::Lien:
        return "A";
    default:
        // Needs the H zones to follow each other in the enum: H3 is 2 after H1, which gives "H3".
        return QString("H%1").arg(int(zone) - int(ZonePage::H1) + 1);
    }
}

TRepartitionContenuParBalise::TRepartitionContenuParBalise(const Tan &page, const QString &mot)
{
    // For a word that the page lacks this is the number of its words, one past the last valid
    // place.
    const auto numero = std::ranges::find(page.mots(), mot, &Tpage_Mot::texte) - page.mots().begin();
    for (const Tpage_FullLigne &ligne : page.lignes()) {
        const int mots = mot.isEmpty() ? ligne.nbMots : int(std::ranges::count(page.motsDe(ligne), numero));
        for (const ZonePage zone : {ligne.zone, ZonePage::Toutes}) {
            // A line counts once however often it holds the word: 3 occurrences add 1 here and 3
            // to m_mots.
            m_lignes[int(zone)] += mots > 0;
            m_mots[int(zone)] += mots;
        }
    }
}
