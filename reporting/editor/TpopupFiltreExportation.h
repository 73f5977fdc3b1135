#pragma once

#include "displaykit/TpopUpModelGenerique.h"

class TFrameExportChoixFiltre;
struct TUneExportation;

// The popup of a data block. It has no cancel: however it is closed, its filters count.
class TpopupFiltreExportation : public TpopUpModelGenerique
{
    Q_OBJECT
public:
    // It owns the frame.
    TpopupFiltreExportation(const TUneExportation &donnee, TFrameExportChoixFiltre *cadre, QWidget *proprietaire);

protected:
    QWidget *premierFocus() const override { return panelContenu(); }
};
