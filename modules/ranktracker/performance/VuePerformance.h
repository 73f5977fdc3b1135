#pragma once

#include "moduleshell/views/VueModule.h"

class TFrameTABPosit;

// "Performance": the visibility of sites, keywords and pages against their visits, conversions and revenue.
class VuePerformance : public VueModule
{
public:
    explicit VuePerformance(TFrameTABPosit &ecran);
};
