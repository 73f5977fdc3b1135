#pragma once

#include "moduleshell/views/VueModule.h"

class TFrameNOTO;

// "Analyse des liens": the measures of each site, and from there the detail of one.
class VueAnalyseLiens : public VueModule
{
public:
    explicit VueAnalyseLiens(TFrameNOTO &ecran);

protected:
    void partieChoisie(int) override;
};
