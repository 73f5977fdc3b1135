#include "results/page/tableauContenu.h"

#include "collection/pages/expressions.h"
#include "resources/texts/VariableTextAnap.h"
#include "resources/texts/screens/TextesPage.h"
#include "results/page/TGestionRecuperationUnePage.h"
#include "runtime/arrondis.h"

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

    QHash<QStringView, int> significatifs; // their occurrences
    for (const int numero : classement.ordre())
        if (const Tpage_Mot &mot = classement.getMot(numero); !mot.ignore)
            significatifs.insert(mot.texte, mot.occurrences);

    TTableauContenu tableau;
    const auto ajouter = [&, total = classement.GetMaxScore()](const Tpage_Mot &mot) {
        const double poids = arrondir(mot.poids);
        double mots = 0; // an expression's articles don't count, and what two of its occurrences share does so once
        for (const QStringView sien : QStringView(mot.texte).split(u' '))
            mots += std::min(mot.occurrences, significatifs.value(sien));
        // Rounded up, or with the rarity of both its ends, it may weigh more than all words together.
        tableau.push_back({mot.texte, qint64(poids), pourcent(std::min(poids, total), total, 100), mot.occurrences,
                           pourcent(mots, classement.Get_MOTCLESIGNIFICATIF(), 10)});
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
        return QString("H%1").arg(int(zone) - int(ZonePage::H1) + 1);
    }
}

TRepartitionContenuParBalise::TRepartitionContenuParBalise(const Tan &page, const QString &mot)
{
    const auto numero = std::ranges::find(page.mots(), mot, &Tpage_Mot::texte) - page.mots().begin();
    for (const Tpage_FullLigne &ligne : page.lignes()) {
        const int mots = mot.isEmpty() ? ligne.nbMots : int(std::ranges::count(page.motsDe(ligne), numero));
        for (const ZonePage zone : {ligne.zone, ZonePage::Toutes}) {
            m_lignes[int(zone)] += mots > 0;
            m_mots[int(zone)] += mots;
        }
    }
}
