#pragma once

#include "collection/backlinks/ServiceLiens.h"

// The service with that engine id, MOTEUR_MAJESTIC or MOTEUR_AHREFS; null for any other.
std::unique_ptr<ServiceLiens> creerServiceLiens(int idor);

// The identifier under which the suite is registered with Majestic. Empty where it isn't: the user's key is then an API
// key of his own, and no access token.
QString applicationMajestic();
