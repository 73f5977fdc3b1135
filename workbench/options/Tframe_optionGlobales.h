#pragma once

#include "workbench/options/PageOptions.h"

class QCheckBox;
class TZeltoComboBox;

// "Options globales": start with the session, contextual help, language, anonymous statistics.
class Tframe_optionGlobales : public PageOptions
{
    Q_OBJECT
public:
    explicit Tframe_optionGlobales(Atelier &atelier);
    void Charger() override;

    QCheckBox *chekb_demarrage_auto, *checkb_AideContextuelle, *cb_feedBack;
    TZeltoComboBox *cb_langue;

protected:
    Enregistrement Enregistrer() override;

private:
    void changerLangue();
};
