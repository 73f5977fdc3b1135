#pragma once

#include "displaykit/tables/TGestionnaireTableau.h"
