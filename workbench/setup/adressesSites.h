#pragma once

#include <QString>

// The address of a site as the user typed it, in the form that is stored: small letters, without blanks, scheme and
// host alone; on hosts of personal pages the first folder stays. "*.exemple.fr" stands for all its sub-domains.
QString normaliserSite(const QString &saisie);
// Scheme and a host with a dot; a port or a folder may follow, but no remainder of a table's line.
bool estSiteValide(const QString &site);
