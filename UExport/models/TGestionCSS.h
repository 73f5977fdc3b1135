#pragma once

#include "runtime/database/SourceRequetes.h"

#include <optional>

struct TUnCSS
{
    int id = -1;
    QString nom;
    bool modifiable = true;
};

// The style sheets of reports. A text is stored as it was typed; a name loses its backslashes.
class TGestionCSS
{
public:
    TGestionCSS() = default;
    explicit TGestionCSS(SourceRequetes &base) { charger(base); }
    void charger(SourceRequetes &base);

    // Empty for a sheet that isn't there.
    static QString getCSS(SourceRequetes &base, int id);
    // False, and nothing written, for a sheet that is locked or gone, or no longer has the text `lu`.
    static bool majCSS(SourceRequetes &base, int id, const QString &texte, const std::optional<QString> &lu = {});
    static void renommer(SourceRequetes &base, int id, const QString &nom);
    // Returns the new sheet's id.
    static int ajouter(SourceRequetes &base, const QString &nom, const QString &texte);

    QList<TUnCSS> liste;
};
