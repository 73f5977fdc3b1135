#include "modules/ranktracker/performance/TpopUpPerformancePage2.h"

#include "resources/texts/VariableText.h"

void TpopUpPerformancePage2::afficher(QWidget *hote, const QString &page, const DetailPage &detail, bool compare)
{
    using VariableText::Analytics;
    QStringList titres{Analytics::moteur(), Analytics::motCle(), Analytics::position(), Analytics::score()};
    if (detail.avecAnalytics)
        titres << Analytics::visites();
    const auto valeur = [lignes = detail.lignes, compare](int colonne, int numero) {
        const DetailPage::Ligne &ligne = lignes[numero];
        const Case cases[] = {Case::texte(ligne.moteur), Case::texte(ligne.motCle), rang(ligne.position, compare),
                              chiffre(ligne.score, compare), chiffre(ligne.visites, compare)};
        return cases[colonne];
    };
    montrer(hote, remplirHTML(Analytics::titrePage(), {{"PAGE", page}}),
            {TableauCases::Contenu::titres(titres), int(detail.lignes.size()), valeur});
}
