#pragma once

#include "projects/constantes.h"
#include "runtime/database/Valeurs.h"

// Ids under the names that most statements have for them.

inline Valeurs projetEtProfil(const IdsRapport &ids)
{
    return Valeurs().entier("IDPROJET", ids.projet).entier("IDPROFIL", ids.profil);
}

inline Valeurs projetEtRapport(const IdsRapport &ids)
{
    return Valeurs().entier("IDPROJET", ids.projet).entier("IDRAPPORT", ids.rapport);
}
