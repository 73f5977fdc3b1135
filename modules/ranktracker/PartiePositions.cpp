#include "modules/ranktracker/PartiePositions.h"

#include "modules/ranktracker/TFrameTABPosit.h"
#include "modules/ranktracker/TthreadScore.h"

PartiePositions::PartiePositions(TFrameTABPosit &ecran, const char *nom) : PartieDe(ecran, nom) {}

TFrameTABPosit &PartiePositions::ecran() const
{
    return static_cast<TFrameTABPosit &>(PartieDe::ecran());
}

std::optional<QString> PartiePositions::obstacle()
{
    TthreadScore &scores = ecran().scores();
    if (!utiliseScores() || scores.prets())
        return std::nullopt;
    scores.demander();
    return scores.erreur();
}
