#pragma once

#include "projects/TGestionMail.h"
#include "workbench/options/PageAvecEssai.h"

class ParametresFTP;
class QCheckBox;
class QLineEdit;
class QRadioButton;
class QSpinBox;
class TZeltoComboBox;

// "Compte FTP". An account can only be saved as it passed the test, which also mails the alert address.
class Tframe_compteFTP : public PageAvecEssai
{
    Q_OBJECT
public:
    explicit Tframe_compteFTP(Atelier &atelier);
    void Charger() override;
    bool saisieEnCours() const override { return m_saisie; }

    QLineEdit *ed_serveur, *ed_identifiant, *ed_mdp, *ed_chemin, *ed_mail;
    TZeltoComboBox *cb_protocole;
    QSpinBox *ed_port;
    QCheckBox *cb_passif;
    QRadioButton *rb_chemin_1, *rb_chemin_2;

protected:
    Enregistrement Enregistrer() override;
    void tester() override;

private:
    ParametresFTP saisie() const;
    void editeChange();
    void montrerPassif();
    void montrerJournal(const QString &journal);
    void EnvoyerMailTest(const QString &destinataires);

    TravailReseau m_mailTest;
    QLabel *lb_log;
    TGestionMail compteSMTP;
    bool m_passif = false; // the user's choice, which TLS overrules
    bool m_saisie = false;
};
