#pragma once

#include "pictures/TIndexImages.h"
#include "projects/constantes.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesAssistant.h"

#include <array>

// The analyses that the wizard offers, in the order in which it creates and runs them.
struct AnalyseAssistant
{
    Genre genre;
    const Texte &nom;
    const Texte &description;
    const Texte &titreExecution;
    int logo, petitLogo;
};

inline const std::array<AnalyseAssistant, 5> ANALYSES_ASSISTANT{{
    {Genre::POS, NomModulePerf, TextesAssistant::performance, TextesAssistant::executionPERF, ii_localisable_logoPERF_G,
     ii_localisable_logoPERF_P},
    {Genre::NOT, NomModulePop, TextesAssistant::popularite, TextesAssistant::executionPOP, ii_localisable_logoPOP_G,
     ii_localisable_logoPOP_P},
    {Genre::LEAD, NomModuleConc, TextesAssistant::concurrence, TextesAssistant::executionCONC,
     ii_localisable_logoCONC_G, ii_localisable_logoCONC_P},
    {Genre::PRES, NomModuleInd, TextesAssistant::indexation, TextesAssistant::executionIND, ii_localisable_logoIND_G,
     ii_localisable_logoIND_P},
    {Genre::ANS, NomModuleSite, TextesAssistant::analyseSite, TextesAssistant::executionSITE, ii_localisable_logoSITE_G,
     ii_localisable_logoSITE_P},
}};
