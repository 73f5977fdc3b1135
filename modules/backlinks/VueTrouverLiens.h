#pragma once

#include "moduleshell/views/VueModule.h"

class TFrameNOTO;

// "Trouver Liens": who links to which site, under up to three conditions.
class VueTrouverLiens : public VueModule
{
public:
    explicit VueTrouverLiens(TFrameNOTO &ecran);
};
