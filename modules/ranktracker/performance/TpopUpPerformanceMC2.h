#pragma once

#include "modules/ranktracker/performance/PopupTableau.h"
#include "results/positions/TGAPPerformanceMC.h"

// One keyword on each engine: its position, and the visits that it brought.
class TpopUpPerformanceMC2 : public PopupTableau
{
public:
    using PopupTableau::PopupTableau;

    void afficher(QWidget *hote, const QString &motCle, const DetailMotCle &detail, bool compare);
};
