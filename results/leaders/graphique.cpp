#include "results/leaders/graphique.h"

#include "charts/UGraphGenerique.h"
#include "runtime/text/AdressesWeb.h"

std::optional<TGraphique> graphiqueLeaders(const TgestionEvoLeaders &evolution, int n)
{
    const QList<TEvoLeader> leaders = evolution.premiers(n);
    if (leaders.size() < 2)
        return std::nullopt;
    TGraphique graphique;
    InitialiserGraphique(graphique);
    BornerAxeGauche(graphique, 0, 100);
    graphique.axe(c_bas).inclinable = true;
    TSerie *barres = CreerSeries(graphique, 1, gs_barres, 0);
    for (const TEvoLeader &leader : leaders)
        barres->ajouterBarre(leader.indice, leader.estGroupe() ? leader.site : URLSansProtocole(leader.site),
                             CouleurScore(leader.indice));
    return graphique;
}
