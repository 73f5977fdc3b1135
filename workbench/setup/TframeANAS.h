#pragma once

#include "projects/TProfilsAnalyseSite.h"

#include <QWidget>

class QBoxLayout;
class QCheckBox;
class QLineEdit;
class QPlainTextEdit;
class QSpinBox;
class TZeltoComboBox;

// What a site audit crawls and what it leaves out.
class TframeANAS : public QWidget
{
    Q_OBJECT
public:
    explicit TframeANAS(QWidget *parent = nullptr);

    void Charger(const TProfilsAnalyseSite &profil);
    // The settings as the controls show them.
    TProfilsAnalyseSite Lire() const;

    enum Verdict { Correct = 0, SansUrl = 2, UrlInvalide = 4, SansSession = 5, SessionInvalide = 6 };
    // Puts address and session variable in order and checks them; `texte` is what is wrong.
    Verdict VerifierURL(QString &texte);

    // The wizard asks for the address itself, and a new project has no groups.
    void montrerPourAssistant();

signals:
    void valider(); // "Sauver"
    void annuler();

private:
    QWidget *ligne(QCheckBox *gauche, QCheckBox *droite = nullptr);
    void remplirGroupes(const TProfilsAnalyseSite &profil);

    TProfilsAnalyseSite m_profil;
    QWidget *pn_url, *pn_GURL, *panelBas;
    QLineEdit *ed_url;
    QCheckBox *cb_lienSortant, *cb_Lexical, *cg_nofollow, *cg_robotstxt;
    QSpinBox *ed_nbpages;
    TZeltoComboBox *LS_crawldoux;
    QCheckBox *cg_ids;
    QLineEdit *ed_ids;
    QCheckBox *cb_GURL;
    TZeltoComboBox *ls_GURL2;
    QCheckBox *cb_backliste;
    QPlainTextEdit *re_backliste;
};
