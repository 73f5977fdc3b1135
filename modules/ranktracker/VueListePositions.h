#pragma once

#include "modules/ranktracker/VuePositions.h"

// "Liste des positions": every position of the report against an earlier one, and positions over time as a chart. The
// table alone can be read while the report is still being collected.
class VueListePositions : public VuePositions
{
public:
    explicit VueListePositions(TFrameTABPosit &ecran);

    QString onglet() const override;
    bool pendantCollecte() const override { return true; }
    void rapportCharge() override;

protected:
    void partieChoisie(int partie) override;

private:
    TZeltoBTMultiple *bt_ListePositions_Switch;
};
