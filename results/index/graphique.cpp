#include "results/index/graphique.h"

#include "charts/UGraphGenerique.h"
#include "resources/texts/VariableTextPres.h"

#include <algorithm>

TGraphique graphiquePresence(const TGestionPresence &presence, int site, bool pourRapport)
{
    TGraphique graphique;
    InitialiserGraphique(graphique);
    ParametrerLegende(graphique, c_bas, pourRapport ? TLegende::Aucune : TLegende::Coches);
    graphique.axe(c_gauche).titre = VariableTextPres::Graphique::axe();
    graphique.axe(c_gauche).increment = 1;
    graphique.axe(c_gauche).minimum = 0;
    graphique.axe(c_bas).dates = true;
    for (int moteur = 0; moteur < presence.moteurs().size(); ++moteur) {
        TSerie *courbe = CreerSeries(graphique, 1, gs_ligne, 3);
        courbe->titre = presence.moteurs()[moteur].nom;
        courbe->epaisseur = 2;
        QList<std::optional<TGPInfoOR>> nombres;
        for (int rapport = 0; rapport < presence.rapports().size(); ++rapport)
            nombres << presence.nombres(site, moteur, rapport);
        // The pages that it lists stand for an engine that never estimates; among estimates they would be a fall.
        const bool estime = std::ranges::any_of(nombres, [](const auto &info) { return info && info->annoncees > 0; });
        for (int rapport = nombres.size() - 1; rapport >= 0; --rapport) {
            const double jour = jourGraphique(presence.rapports()[rapport].date);
            const std::optional<TGPInfoOR> &info = nombres[rapport];
            if (info && (!estime || info->annoncees >= 0))
                courbe->ajouter(jour, info->annoncees > 0 ? info->annoncees : info->listees);
            else
                courbe->ajouterTrou(jour);
        }
    }
    return graphique;
}
