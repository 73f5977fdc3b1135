#pragma once

#include "moduleshell/views/EcranVues.h"
#include "results/leaders/RapportLeaders.h"

// The result screen of the competitor watch. It has one view; PartieLeaders fills it.
class TframeLEAD : public EcranDe<RapportLeaders>
{
public:
    explicit TframeLEAD(ServicesModule &services, QWidget *parent = nullptr);
};
