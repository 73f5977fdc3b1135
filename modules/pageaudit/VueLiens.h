#pragma once

#include "modules/pageaudit/VueListe.h"

// The outgoing links of a page.
class VueLiens : public VueListe
{
public:
    explicit VueLiens(EcranVues &ecran);

protected:
    void remplirSansTravail() override;
};
