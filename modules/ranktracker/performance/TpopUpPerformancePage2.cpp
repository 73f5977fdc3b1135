#include "modules/ranktracker/performance/TpopUpPerformancePage2.h"

#include "resources/texts/VariableText.h"
#include "runtime/text/ecritureAdresse.h"

void TpopUpPerformancePage2::afficher(QWidget *hote, const QString &page, const DetailPage &detail, bool compare)
{
    using VariableText::Analytics;
    const QList<DetailPage::Ligne> &lignes = detail.lignes;
    montrer(hote, remplirHTML(Analytics::titrePage(), {{"PAGE", adresseLisible(page)}}),
            {{.titre = Analytics::moteur(),
              .cellule = [=](int i) { return lignes[i].moteur; },
              .largeur = ColonneTableau::Reste},
             {Analytics::motCle(), [=](int i) { return lignes[i].motCle; }},
             {Analytics::position(), [=](int i) { return rang(lignes[i].position, compare); }},
             {Analytics::score(), [=](int i) { return chiffre(lignes[i].score, compare); }},
             {Analytics::visites(), [=](int i) { return chiffre(lignes[i].visites, compare); }, detail.avecAnalytics}},
            lignes.size());
}
