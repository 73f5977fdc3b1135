#include "modules/ranktracker/VueScore.h"

#include "controls/TZeltoBTMultiple.h"
#include "modules/ranktracker/EvolutionScore.h"
#include "modules/ranktracker/RepartitionScore.h"
#include "resources/texts/VariableText.h"
#include "resources/texts/screens/TextesPositions.h"

VueScore::VueScore(TFrameTABPosit &ecran) : VuePositions(ecran)
{
    construireHaut(VariableText::Score::scoreVisibilite(), ttg_vert);
    auto *bt_ScorePage = creerBascule(
        {TextesPositions::EvolutionRepartition::evolution(), TextesPositions::EvolutionRepartition::repartition()});
    auto *evolution = new EvolutionScore(ecran, bt_ScorePage);
    ajouterPartie(evolution);
    ajouterPartie(new RepartitionScore(ecran, *evolution));
}

QString VueScore::onglet() const
{
    return TextesPositions::Onglets::score();
}
