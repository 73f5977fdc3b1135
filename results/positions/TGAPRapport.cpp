#include "results/positions/TGAPRapport.h"

#include "projects/valeursIds.h"
#include "querystores/SQL_communs.h"
#include "querystores/SQL_performance.h"
#include "resources/texts/screens/TextesErreurs.h"

void TGAPUnePerf::mesurer(const TGAPUneValeur &valeur)
{
    TGAPUneValeur::operator=(valeur);
    chiffreAffaires = arrondir(chiffreAffaires, 2);
    avecAna = true;
}

QList<TGAPRapport> chargerRapportsPerformance(SourceRequetes &base, int idProjet, int idRapport)
{
    TZeltoQuery ligne = base.Open(SQL_performance::rapports_de_performance,
                                  Valeurs().entier("NUMPRJ", idProjet).entier("IDRREF", idRapport));
    QList<TGAPRapport> rapports;
    while (ligne.suivante())
        rapports.append({int(ligne.entier("id")),
                         ligne.date("date"),
                         ligne.booleen("incomplet"),
                         ligne.booleen("autrespoids"),
                         ligne.booleen("sansreponse"),
                         {}});
    if (rapports.isEmpty())
        throw Erreur(TextesErreurs::rapportDisparu());
    return rapports;
}

ScoreParfait ScoreParfait::charger(SourceRequetes &base, int idProjet, int idRapport)
{
    TZeltoQuery ligne =
        base.Open(SQL_performance::score_parfait,
                  Valeurs()
                      .entier("NUMPRJ", idProjet)
                      .entier("IDR", idRapport)
                      .fragment("POIDS", SQL_communs::poids_du_rapport, projetEtRapport({idProjet, -1, idRapport})));
    return ligne.suivante() ? ScoreParfait{ligne.reel("parfait"), ligne.reel("parfaitmot")} : ScoreParfait();
}

TGAPUneValeur lireMesures(const TZeltoQuery &ligne)
{
    return {int(ligne.entier("nbv")), int(ligne.entier("nbg")), ligne.reel("nbt"), ligne.estNul("nbg")};
}
