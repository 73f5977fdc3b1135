#include "modules/ranktracker/VueScore.h"

#include "controls/TZeltoBTMultiple.h"
#include "modules/ranktracker/EvolutionScore.h"
#include "modules/ranktracker/RepartitionScore.h"
#include "resources/texts/VariableText.h"
#include "resources/texts/screens/TextesPositions.h"

VueScore::VueScore(TFrameTABPosit &ecran) : VuePositions(ecran)
{
    construireHaut(VariableText::Score[4], ttg_vert);
    auto *bt_ScorePage =
        creerBascule({TextesPositions::EvolutionRepartition[0], TextesPositions::EvolutionRepartition[1]});
    auto *evolution = new EvolutionScore(ecran, bt_ScorePage);
    ajouterPartie(evolution);
    ajouterPartie(new RepartitionScore(ecran, *evolution));
}

QString VueScore::onglet() const
{
    return TextesPositions::Onglets[1];
}
