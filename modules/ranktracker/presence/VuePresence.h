#pragma once

#include "moduleshell/views/VueModule.h"

class TFrameTABPosit;

// "Taux de présence": in how many of the engine and keyword pairs a site stands on top.
class VuePresence : public VueModule
{
public:
    explicit VuePresence(TFrameTABPosit &ecran);
};
