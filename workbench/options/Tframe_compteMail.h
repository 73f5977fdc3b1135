#pragma once

#include "workbench/options/PageAvecEssai.h"

class QCheckBox;
class QLineEdit;
class QSpinBox;
class TGestionMail;
class TZeltoComboBox;

// "Compte SMTP". Its test sends a mail from the sender to the sender.
class Tframe_compteMail : public PageAvecEssai
{
    Q_OBJECT
public:
    explicit Tframe_compteMail(Atelier &atelier);
    void Charger() override;

    QLineEdit *Ed_nomHote, *Ed_APartir, *Ed_user, *Ed_psd;
    QSpinBox *Ed_numPort;
    QCheckBox *checkb_ident_obligMail;
    TZeltoComboBox *ComboBoTypeIdentification;
    TZeltoButton *bt_TestAbort;

protected:
    Enregistrement Enregistrer() override;
    void tester() override;
    void permettre(bool essaiEnCours) override;

private:
    TGestionMail saisie() const;

    bool m_avecFTP = false; // whose alerts go through this account
};
