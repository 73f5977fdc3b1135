#pragma once

#include "collection/google/TAPIGoogleV3_CompteGoogle.h"

// Reads `nom` and `comptesAnalytics` from Google's management API. Unless every list came whole, it throws an Erreur.
void lireArbreAnalytics(TAPIGoogleV3_http &http, TAPIGoogleV3_CompteGoogle &compte);
