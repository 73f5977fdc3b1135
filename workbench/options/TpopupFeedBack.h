#pragma once

#include "displaykit/TpopUpModelGenerique.h"

class QCheckBox;
class TGestionnaireParams;
class TZeltoButton;

// Asks whether anonymous statistics may be sent, and stores the answer.
class TpopupFeedBack : public TpopUpModelGenerique
{
    Q_OBJECT
public:
    explicit TpopupFeedBack(TGestionnaireParams &params);
    void Afficher(QWidget *hote, bool coche);

    QCheckBox *cb_activer;
    TZeltoButton *bt_valider;
};
