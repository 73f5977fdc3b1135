#pragma once

#include "projects/constantes.h"

// How a kind of task looks: its icon, and the module whose colours it has.
struct ApparenceTache
{
    int icone;
    const char *module;
};
ApparenceTache apparenceTache(Genre genre);
