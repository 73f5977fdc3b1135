#pragma once

#include "pictures/TIndexImages.h"
#include "platform/Textes.h"
#include "projects/constantes.h"

// What tells one module program from another, besides its screen.
struct LigneModule
{
    Genre genre;
    const Texte *nom; // over the title, in capitals
    TIndexImages icone;
    bool listeRapports;    // the header offers older reports
    bool debutOuvre;       // a run that starts is shown; elsewhere it joins the list
    bool rapportPrecedent; // its screen can ask for the report before the newest
    bool annonceActivation;
    const Texte *attente;

    // Only the page audit keeps no reports.
    bool avecRapports() const { return genre != Genre::PAGE; }
};
const LigneModule &ligneModule(Genre genre);
