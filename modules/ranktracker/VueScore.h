#pragma once

#include "modules/ranktracker/VuePositions.h"

// "Score": the weighted visibility of each site, over time and in its parts.
class VueScore : public VuePositions
{
public:
    explicit VueScore(TFrameTABPosit &ecran);

    QString onglet() const override;
};
