#pragma once

#include "projects/constantes.h"

#include <QDateTime>

#include <functional>

// What the user asks of a task in the task window.
struct TPileActionRetour
{
    enum Genre { SUPPRIMER = 5, RELANCER = 9, FINALISER = 10, PAUSE = 11, REPRENDRE = 12 };
    Genre genre;
    IdsRapport ids;
    QDateTime creation = {}; // tells a task that had no report yet from a later one of the same analysis
};
using EmpilerAction = std::function<void(const TPileActionRetour &)>;
