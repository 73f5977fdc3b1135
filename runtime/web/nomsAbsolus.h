#pragma once

#include <QByteArray>
#include <QSet>

// The host of a web address as the name server should get it: with a last dot, so that no search domain of the network
// is tried after it. "dead.fr" would else be taken for "dead.fr.company.fr", which may exist. Empty where that isn't
// for it to do: an address, a name without a dot, or one that /etc/hosts has.
QByteArray nomAbsolu(const QByteArray &adresseWeb);

// The words of a file such as /etc/hosts, in small letters.
QSet<QByteArray> lireHosts(const QByteArray &texte);
