#pragma once

#include "collection/google/TAPIGoogleV3_GestionComptes.h"

#include <QWidget>

class BoutonImage;
class LibelleLien;
class TZeltoComboBox;

// The list of Google accounts with its buttons, as both pages have it.
class BarreComptes : public QWidget
{
    Q_OBJECT
public:
    // Picture and name of the button that renews the selected account.
    BarreComptes(int image, const QString &nom);

    // Selects the account `idgg`, else the first.
    void remplir(const TAPIGoogleV3_GestionComptes &comptes, int idgg);
    int selection() const; // -1 for none

    TZeltoComboBox *const zcb_compte_google;
    BoutonImage *const img_renouveler, *const img_supprimer, *const img_ajouter;
    LibelleLien *const lb_ajouter_compte;

signals:
    void renouveler(int idgg);
    void supprimer(int idgg);
    void ajouter();
};
