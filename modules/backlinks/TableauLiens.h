#pragma once

#include "displaykit/tables/Grille.h"
#include "displaykit/tables/TGestionnaireTableau.h"
#include "results/backlinks/UBacklink.h"

class TGestionnairePositionnementZone;

// A table that is filled by naming its columns.
class TableauLiens
{
public:
    struct Colonne
    {
        QString titre;
        // Of a row counted from 0. It is asked for as long as the table shows it, so it owns its data.
        std::function<Cellule(int ligne)> cellule;
        bool visible = true;
        QString aide = {};
    };

    // A popup has no zone. The grid belongs to the view that it is given to.
    TableauLiens(TGestionnairePositionnementZone *zone, GenreTableau genre, bool triable);

    // A table without rows hides, and its view says so.
    void remplir(QList<Colonne> colonnes, int lignes);

    Grille *const grille;
    TGestionnaireTableau *const gestionnaire;
};

Cellule cellulePageRank(int pr);
// Without trailing zeros.
QString texteNombre(double valeur);
// With its unit; a number of links with the sign of its mode.
QString texteMesure(const MesureLiens &mesure, double valeur, ModeLiens mode);
// One measure of a group of links. Links and link juice have their share of the site's beside them.
Cellule celluleGroupe(const MesureLiens &mesure, const GroupeLiens &groupe, const MesuresLiens &totaux, ModeLiens mode,
                      const QString &style);
