/*
 * Keeps one fixed row of settings for each module program and finds it by its genre.
 */
#include "moduleshell/LigneModule.h"

#include "platform/Erreur.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesModule.h"

// The values follow the order of the fields in LigneModule. The four flags are all bool, so two
// swapped ones would still compile: listeRapports, debutOuvre, rapportPrecedent,
// annonceActivation.
static const LigneModule MODULES[] = {
    {Genre::POS, &NomModulePerf, ii_localisable_logoPERF_G, true, false, false, true, &TextesModule::attente},
    {Genre::LEAD, &NomModuleConc, ii_localisable_logoCONC_G, true, false, true, false, &TextesModule::attente},
    {Genre::NOT, &NomModulePopSansAccent, ii_localisable_logoPOP_G, true, false, true, false, &TextesModule::attente},
    {Genre::PRES, &NomModuleInd, ii_localisable_logoIND_G, true, false, true, false, &TextesModule::attente},
    {Genre::ANS, &NomModuleSite, ii_localisable_logoSITE_G, false, true, false, false, &TextesModule::attenteSite},
    {Genre::PAGE, &NomModulePage, ii_localisable_logoPAGE_G, false, false, false, false, &TextesModule::attente},
};

// The reference is to a static row and stays valid while the program runs. A genre without a row
// throws, so no module starts with another's settings.
const LigneModule &ligneModule(Genre genre)
{
    for (const LigneModule &ligne : MODULES)
        if (ligne.genre == genre)
            return ligne;
    throw Erreur("Aucun module ne montre ce genre d'analyse.");
}
