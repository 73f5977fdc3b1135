#pragma once

#include "projects/constantes.h"

#include <functional>

// What the user asks of a task in the task window.
struct TPileActionRetour
{
    enum Genre { SUPPRIMER = 5, RELANCER = 9, FINALISER = 10, PAUSE = 11, REPRENDRE = 12 };
    Genre genre;
    IdsRapport ids;
    int progression = 0; // of the task, for RELANCER
};
using EmpilerAction = std::function<void(const TPileActionRetour &)>;
