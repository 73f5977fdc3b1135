#pragma once

#include "moduleshell/views/VueModule.h"

class TFrameTABPosit;

// "Nombre de position": how many ranks each site holds in columns that the user chooses, and one such count over time.
class VueNombres : public VueModule
{
public:
    explicit VueNombres(TFrameTABPosit &ecran);

protected:
    void partieChoisie(int partie) override;
};
