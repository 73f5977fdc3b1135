#pragma once

#include "collection/google/TAPIGoogleV3_CompteGoogle.h"

// What the task server learns of a Search Console account. `lu` is the account as it was loaded: where the user has
// linked it again since, these write nothing and give false.

bool invaliderCompte(SourceRequetes &base, const TAPIGoogleV3_CompteGoogle &lu);
bool EnregistrerCookie(SourceRequetes &base, const TAPIGoogleV3_CompteGoogle &lu, const QString &cookie);
