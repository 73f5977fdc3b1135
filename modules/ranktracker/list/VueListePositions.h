#pragma once

#include "moduleshell/views/VueModule.h"

class TFrameTABPosit;

// "Liste des positions": every position of the report against an earlier one, and positions over time as a chart. The
// table alone can be read while the report is still being collected.
class VueListePositions : public VueModule
{
public:
    explicit VueListePositions(TFrameTABPosit &ecran);

    bool offerte(bool) const override { return true; }
    void rapportCharge() override;

protected:
    void partieChoisie(int partie) override;

private:
    TZeltoBTMultiple *bt_ListePositions_Switch;
};
