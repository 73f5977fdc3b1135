#pragma once

#include "displaykit/tables/Grille.h"
