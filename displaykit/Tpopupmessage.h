#pragma once

#include "displaykit/TpopUpModelGenerique.h"

#include <QTimer>

#include <array>

class QLineEdit;
class TLabelHTML;
class TZeltoButton;
class TZeltoComboBox;

// The message, confirmation and input box of every program.
//
// Each call opens a box of its own, the newest on top, and returns when the user has closed it: inside the
// host, which alone waits, or without a host as a free modal window. A box that could not be shown answers Annuler.
// Titles and messages are HTML: escape what comes from outside.
class Tpopupmessage : public TpopUpModelGenerique
{
    Q_OBJECT
public:
    enum Reponse { Fermee = 0, Valider = 1, Annuler = 2, Non = 7 };
    enum Type {
        Question = 0,  // Annuler and OK
        Avis = 1,      // OK
        Rebours = 2,   // Annuler and OK, which opens after ten seconds
        TroisChoix = 3 // Annuler, Non and Oui; any other number is a box without buttons
    };
    static int AfficherMessage(QWidget *hote, const QString &titre, const QString &message, int type = Avis);
    // Before a loss: a stray Enter declines.
    static bool Confirmer(QWidget *hote, const QString &titre, const QString &question)
    {
        return AfficherMessage(hote, titre, question, Question) == Valider;
    }
    // The same for what isn't stored. One such question at a time: a newer one takes its place, and whoever asked first
    // hears no.
    static bool ConfirmerFermeture(QWidget *hote, const QString &titre);
    // Where a yes loses nothing: Enter accepts.
    static bool Proposer(QWidget *hote, const QString &titre, const QString &question);
    static int AfficherMessageBoutons(QWidget *hote, const QString &titre, const QString &message,
                                      const QString &valider, const QString &annuler, int type, const QString &non);
    static int AfficherSaisie(QWidget *hote, const QString &titre, const QString &message, QString &texte,
                              bool annulable, const QString &initial);

    // Gives the value of the chosen caption, -1 without one.
    static int AfficherChoixListe(QWidget *hote, const QString &titre, const QString &message,
                                  const QStringList &libelles, const QList<int> &valeurs, int &valeur);

    struct Bouton
    {
        QString libelle;
        int icone;
        int resultat;
    };
    static int AfficherBoutonsPerso(QWidget *hote, const QString &titre, const QString &message,
                                    const std::array<Bouton, 3> &boutons);

    // Closes all boxes: each caller gets 0.
    static void FermerTout();

protected:
    QWidget *premierFocus() const override;
    void closeEvent(QCloseEvent *evenement) override;
    void keyPressEvent(QKeyEvent *evenement) override;

private:
    Tpopupmessage();

    static int afficher(QWidget *hote, const std::function<void(Tpopupmessage &)> &preparer,
                        const std::function<void(Tpopupmessage &)> &relever = {});
    void montrer(const QString &titre, const QString &message);
    void montrerBoutons(int type, const QString &valider, const QString &annuler, const QString &non);
    void decompter();
    void verifierSaisie();
    void Disposer();
    void disposerBoutons(int largeur);
    TZeltoButton *creerBouton(int resultat);

    QWidget *Panel_Contenu;
    TLabelHTML *lb_message;
    QLineEdit *ed_prompte;
    TZeltoComboBox *cb_combo;
    QWidget *Panel_bt;
    TZeltoButton *bt_annuler;
    TZeltoButton *bt_3;
    TZeltoButton *bt_valider;
    QList<TZeltoButton *> bt_perso;
    QTimer Timer_ok;
    int m_reste = 0;
};
