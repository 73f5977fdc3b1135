#pragma once

#include "displaykit/TpopUpModelGenerique.h"

class QLabel;
class QProgressBar;
class QVBoxLayout;
class TZeltoBandeauMessage;
class TZeltoButton;

// A help banner for a layout: it keeps the height of its text.
TZeltoBandeauMessage *creerBandeau(const QString &html);

// Base of the popups that start one operation and tell how it ends: a help banner, what they put into `corps`, and a
// bar with "Fermer" or "Annuler" at the left, the main button or the state at the right.
class PopupOperation : public TpopUpModelGenerique
{
    Q_OBJECT
public:
    enum Etat { AUCUN, EN_COURS, REUSSI, ECHEC };
    Etat etat() const { return m_etat; }

    TZeltoButton *bt_FermerBas, *bt_annuler, *bt_valider;
    QLabel *lb_etat;

protected:
    // `aide`: the banner's text, empty for none. "Annuler" starts hidden.
    PopupOperation(const QString &titre, int icone, const QSize &taille, const QString &aide, const QString &valider);
    void montrerEtat(Etat etat, const QString &texte = {});

    TZeltoBandeauMessage *bandeau;
    QVBoxLayout *corps;

private:
    QLabel *img_etat;
    QProgressBar *img_encours;
    Etat m_etat = AUCUN;
};
