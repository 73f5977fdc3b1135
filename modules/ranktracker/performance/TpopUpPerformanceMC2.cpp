#include "modules/ranktracker/performance/TpopUpPerformanceMC2.h"

#include "resources/texts/VariableText.h"

void TpopUpPerformanceMC2::afficher(QWidget *hote, const QString &motCle, const DetailMotCle &detail, bool compare)
{
    using VariableText::Analytics;
    QStringList titres{Analytics::moteur(), Analytics::position()};
    if (detail.avecAnalytics)
        titres << Analytics::visites() << Analytics::tauxConversion() << Analytics::chiffreAffaires();
    const auto valeur = [lignes = detail.lignes, compare](int colonne, int numero) {
        const DetailMotCle::Ligne &ligne = lignes[numero];
        const Case cases[] = {Case::texte(ligne.moteur), rang(ligne.position, compare), chiffre(ligne.visites, compare),
                              chiffre(ligne.tauxConversion, compare, " %"), chiffre(ligne.chiffreAffaires, compare)};
        return cases[colonne];
    };
    montrer(hote, remplirHTML(Analytics::titreMotCle(), {{"MC", motCle}}),
            {TableauCases::Contenu::titres(titres), int(detail.lignes.size()), valeur});
}
