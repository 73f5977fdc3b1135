#pragma once

#include "moduleshell/views/VueModule.h"

class TFrameTABPosit;

// "Score": the weighted visibility of each site, over time and in its parts.
class VueScore : public VueModule
{
public:
    explicit VueScore(TFrameTABPosit &ecran);
};
