#include "results/positions/TGAPEvoMC.h"

#include "querystores/SQL_performance.h"
#include "runtime/arrondis.h"

double TGAUneEvoMC::valeur(MesureAnalytics mesure) const
{
    return mesure == MesureAnalytics::Visites       ? nbVisites
           : mesure == MesureAnalytics::Conversions ? nbObjectifs
                                                    : chiffreAffaires;
}

QList<TGAUneEvoMC> TGAPEvoMC(SourceRequetes &base, int idProjet, int idOr, int idMc, int idUrl)
{
    QList<TGAUneEvoMC> semaines;
    TZeltoQuery ligne = base.Open(
        SQL_performance::visites_mot_cle,
        Valeurs().entier("NUMPRJ", idProjet).entier("IDMC", idMc).entier("IDOR", idOr).entier("IDURL", idUrl));
    while (ligne.suivante())
        semaines.append({ligne.date("datestart").date(), int(ligne.entier("nbvisits")),
                         int(ligne.entier("nbgoalcompletionsall")), arrondir(ligne.reel("nbtransactionrevenue"), 2),
                         ligne.estNul("nbgoalcompletionsall")});
    return semaines;
}
