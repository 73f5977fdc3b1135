#pragma once

#include "moduleshell/views/VueModule.h"

class TFrameTABPosit;

// "Meilleures positions": the best rank of each site on each engine for each keyword, as a cross table.
class VueMeilleures : public VueModule
{
public:
    explicit VueMeilleures(TFrameTABPosit &ecran);
};
