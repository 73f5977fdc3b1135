#pragma once

#include "moduleshell/views/VueModule.h"

class TFrameNOTO;

// "Tendance": one figure of every site over the reports, five sites at a time.
class VueTendance : public VueModule
{
public:
    explicit VueTendance(TFrameNOTO &ecran);
};
