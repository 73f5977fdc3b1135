#pragma once

#include "moduleshell/views/EcranVues.h"
#include "results/site/RapportSite.h"

// "Contenu": the words that weigh most in the text of the site.
class VueContenu : public VueModule
{
public:
    explicit VueContenu(EcranDe<RapportSite> &ecran);
};
