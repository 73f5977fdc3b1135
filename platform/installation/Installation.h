#pragma once

#include <QStringList>

#include <optional>

// An installed suite, as its record lib/korvel/installation.txt tells it: a line with the version, then one for each
// file. cmake/installation/ writes it.
struct Installation
{
    // Of the programs in that folder. None unless it is a lib/korvel, so never of a build tree.
    static std::optional<Installation> lire(const QString &dossierProgrammes);

    QString prefixe; // "/usr/local/"
    QString version; // empty when the record is missing or doesn't begin with one; there are no files then
    // Relative to the prefix: those below lib/korvel, the record too, and link, menu entry and icon. Whatever else the
    // record names is passed over, and so is a path with "..".
    QStringList fichiers;

    QString dossier() const;  // lib/korvel, with a final slash
    QString registre() const; // the record's path
    // This user may replace or delete it.
    bool modifiable() const;
    // Only an administrator may, and pkexec, which asks for the password, isn't there.
    bool sansPkexec() const;
};
