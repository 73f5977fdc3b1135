#pragma once

#include <QString>

// The address of a site as the user typed it, in the form that is stored: small letters, without blanks, scheme and
// host alone; on hosts of personal pages the first folder stays. "*.exemple.fr" stands for all its sub-domains.
QString normaliserSite(const QString &saisie);
// Only the start is looked at: scheme, host, a dot and something behind it.
bool estSiteValide(const QString &site);
