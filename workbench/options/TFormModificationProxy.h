#pragma once

#include "displaykit/TpopUpModelGenerique.h"

class TFormSlave;
class TFrameProxy;
class TZeltoButton;

// Lets the user change the proxy when a service can't be reached. It needs neither database nor main window.
class TFormModificationProxy : public TpopUpModelGenerique
{
    Q_OBJECT
public:
    explicit TFormModificationProxy(TFormSlave &lien);
    // Modal. True when the settings were stored, and the task server told.
    bool Afficher(QWidget *controle);

    TFrameProxy *champs;
    TZeltoButton *BouttonValider;
};
