#include "displaykit/apparenceAnalyse.h"

#include "pictures/TIndexImages.h"

ApparenceAnalyse apparenceAnalyse(Genre genre)
{
    switch (genre) {
    case Genre::POS:
        return {ii_localisable_logoPERF_P, "PERF"};
    case Genre::LEAD:
        return {ii_localisable_logoCONC_P, "CONC"};
    case Genre::NOT:
        return {ii_localisable_logoPOP_P, "POP"};
    case Genre::PRES:
        return {ii_localisable_logoIND_P, "IND"};
    case Genre::PAGE:
        return {ii_localisable_logoPAGE_P, "PAGE"};
    case Genre::ANS:
        return {ii_localisable_logoSITE_P, "SITE"};
    default:
        return {ii_icone_tache, ""};
    }
}
