#pragma once

#include "workbench/options/PageOptions.h"

class ChoixRegleNettoyage;
class QCheckBox;

// "Nettoyage": the automatic clean-up and its rule, or one clean-up now.
class Tframe_Nettoyage : public PageOptions
{
    Q_OBJECT
public:
    explicit Tframe_Nettoyage(Atelier &atelier);
    void Charger() override;

    QCheckBox *checkb_nettoyage;
    ChoixRegleNettoyage *choixRegle;

protected:
    Enregistrement Enregistrer() override;
};
