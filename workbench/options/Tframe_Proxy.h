#pragma once

#include "workbench/options/PageAvecEssai.h"

class TFrameProxy;

// "Proxy". A change can only be applied as it passed the test, which leaves the suite's own settings alone.
class Tframe_Proxy : public PageAvecEssai
{
    Q_OBJECT
public:
    explicit Tframe_Proxy(Atelier &atelier);
    void Charger() override;
    bool saisieEnCours() const override { return !Panel1->isHidden(); }

    TFrameProxy *champs;

protected:
    Enregistrement Enregistrer() override;
    void tester() override;

private:
    void demanderEssai(bool demande);

    QWidget *Panel1;
};
