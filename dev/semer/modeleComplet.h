#pragma once

#include "runtime/database/SourceRequetes.h"

// Gives each analysis of a project a model with every kind of block and all data of its kind, and makes it the one that
// is delivered. Throws when there is no such project.
void semerModeles(SourceRequetes &base, int idProjet);
