#pragma once

#include "modules/ranktracker/performance/PopupTableau.h"
#include "results/positions/TGAPPerformanceSite.h"

// One page for each engine and keyword that ranks it: its position, its score, and the visits that it brought.
class TpopUpPerformancePage2 : public PopupTableau
{
public:
    using PopupTableau::PopupTableau;

    void afficher(QWidget *hote, const QString &page, const DetailPage &detail, bool compare);
};
