#pragma once

#include "results/positions/RapportPositions.h"

// The positions of a report as a flat list, a row for each page found. Nothing here runs a statement.

struct LignePosition
{
    int position = 0; // 0: the site has no result there, and the row neither page nor title
    int idor = -1, idmc = -1, idurl = -1;
    QString moteur, motCle, site;
    QString page, titre;
    bool echec = false; // it has none because the request failed

    // What stands for the missing result: "Incident" or "Pas de résultat".
    QString absence() const;
};

struct FiltrePositions
{
    struct Rang
    {
        bool auMoins = false; // else at most
        int borne = 1;
    };

    int motCle = 0; // 0 for all; minus the id of a keyword group
    int site = 0;   // the same with page groups
    int moteur = 0; // below 1 for all
    std::optional<Rang> rang;
    bool avecVides = false; // adds a row for each site, engine and keyword that has none within the ranks
};

// The best rank first, the empty rows last.
QList<LignePosition> RemplirTableauPositions(const RapportPositions &rapport, const PositionsTrouvees &trouvees,
                                             const FiltrePositions &filtre);
// All of them, empty rows too: site after site, then by engine and keyword.
QList<LignePosition> RemplirTableauCSVPositions(const RapportPositions &rapport, const PositionsTrouvees &trouvees);
