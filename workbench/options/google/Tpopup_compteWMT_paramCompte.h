#pragma once

#include "collection/google/TAPIGoogleV3_GestionComptes.h"
#include "displaykit/DernierTravail.h"
#include "displaykit/TpopUpModelGenerique.h"
#include "displaykit/TravailReseau.h"

class QLineEdit;
class QStackedLayout;
class TFormConnexionWMT;
class TZeltoButton;

// Links a Search Console account in two steps, both in the same sign-in window: the user signs in, then approves the
// suite. Nothing is stored before Google has taken the code. One object serves one link.
class Tpopup_compteWMT_paramCompte : public TpopUpModelGenerique
{
    Q_OBJECT
public:
    enum Issue { Associe = 1, Echec = 2, Annule = 3 };

    // `idgg`: the account of `comptes` to link again, 0 for a new one.
    Tpopup_compteWMT_paramCompte(std::shared_ptr<SourceRequetes> base, const TAPIGoogleV3_GestionComptes &comptes,
                                 int idgg);
    ~Tpopup_compteWMT_paramCompte() override;

    // Returns when the sign-in window has closed. `suite` follows once the popup has, if there was one.
    void Afficher(QWidget *hote, std::function<void(Issue)> suite);
    // After a success: why the account's sites could not be read. Empty when they were.
    QString sitesNonLus() const { return m_sitesNonLus; }

    QLineEdit *const ed_login, *const ed_token;
    TLabelHTML *const lb_erreur_login, *const lb_erreur_token;
    TZeltoButton *const bt_token, *const bt_annuler, *const bt_valider;

private:
    struct Accord;

    QWidget *creerPanneauLogin();
    QWidget *creerPanneauToken();
    bool montrerLogin();
    QString refuserLogin(const QString &login) const;
    void montrerToken(const QString &erreur);
    void bt_tokenClick();
    void bt_validerClick();
    void enregistrerSearchConsole(const Accord &accord);

    const std::shared_ptr<SourceRequetes> m_base;
    TAPIGoogleV3_GestionComptes m_comptes;
    TAPIGoogleV3_CompteGoogle m_compte;
    QPointer<TFormConnexionWMT> m_fenetre; // its host's window may go first
    QStackedLayout *m_panneaux;
    TravailReseau m_echange;
    QString m_sitesNonLus;
    DernierTravail m_ecriture;
};
