#pragma once

#include <QHostAddress>

// Loopback, private and link-local addresses: those that a page of the internet has no business sending us to.
bool adressePrivee(const QHostAddress &adresse);
// The same for the host of a web address as it is written, without asking a name server.
bool adresseEcritePrivee(const char *adresseWeb);
