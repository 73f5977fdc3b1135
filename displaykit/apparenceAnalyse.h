#pragma once

#include "projects/constantes.h"

// How a kind of analysis or task looks: its small icon, and the module whose colours it has (CouleursDuModule).
struct ApparenceAnalyse
{
    int icone;
    const char *module;
};
ApparenceAnalyse apparenceAnalyse(Genre genre);
