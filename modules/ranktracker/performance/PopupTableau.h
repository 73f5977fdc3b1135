#pragma once

#include "displaykit/TpopUpModelGenerique.h"
#include "modules/ranktracker/TableauCases.h"

// A popup that holds one table with its copy button.
class PopupTableau : public TpopUpModelGenerique
{
    Q_OBJECT
public:
    explicit PopupTableau(QWidget *proprietaire);

protected:
    // Returns at once. The title is HTML.
    void montrer(QWidget *hote, const QString &titre, TableauCases::Contenu contenu);

    // Against a compared report a missing change reads "-", and so does that of a new position.
    static Case rang(const RangCompare &rang, bool compare)
    {
        return compare ? Case::rang(rang, "-") : Case::rang(rang.rang);
    }
    static Case chiffre(const ValeurComparee &valeur, bool compare, const QString &unite = {})
    {
        return Case::chiffre(valeur, compare, unite, "-");
    }

private:
    TableauCases *m_tableau;
};
