#pragma once

#include "displaykit/TpopUpModelGenerique.h"
#include "displaykit/tables/TableauResultats.h"
#include "modules/ranktracker/cellules.h"

// A popup that holds one table with its copy button.
class PopupTableau : public TpopUpModelGenerique
{
    Q_OBJECT
public:
    explicit PopupTableau(QWidget *proprietaire);

protected:
    // Returns at once. The title is HTML.
    void montrer(QWidget *hote, const QString &titre, const QList<ColonneTableau> &colonnes, qsizetype lignes);

    // Against a compared report a missing change reads "-", and so does that of a new position.
    static Cellule rang(const RangCompare &rang, bool compare) { return celluleRang(rang, compare, "-"); }
    static Cellule chiffre(const ValeurComparee &valeur, bool compare, const QString &unite = {})
    {
        return celluleChiffre(valeur, compare, unite, "-");
    }

private:
    TableauResultats m_tableau{nullptr, TableauSimple, true};
};
