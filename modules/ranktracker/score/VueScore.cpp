#include "modules/ranktracker/score/VueScore.h"

#include "controls/TZeltoBTMultiple.h"
#include "modules/ranktracker/TFrameTABPosit.h"
#include "modules/ranktracker/score/EvolutionScore.h"
#include "modules/ranktracker/score/RepartitionScore.h"
#include "resources/texts/VariableText.h"
#include "resources/texts/screens/TextesPositions.h"

VueScore::VueScore(TFrameTABPosit &ecran) : VueModule(ecran, TextesPositions::Onglets::score())
{
    construireHaut(VariableText::Score::scoreVisibilite(), ttg_vert);
    auto *bt_ScorePage = creerBascule(
        {TextesPositions::EvolutionRepartition::evolution(), TextesPositions::EvolutionRepartition::repartition()});
    auto *evolution = ajouterPartie(new EvolutionScore(ecran, bt_ScorePage));
    ajouterPartie(new RepartitionScore(ecran, *evolution));
}
