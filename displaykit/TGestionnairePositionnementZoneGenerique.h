#pragma once

#include "displaykit/tables/TGestionnairePositionnementZoneGenerique.h"
