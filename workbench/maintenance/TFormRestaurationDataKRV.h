#pragma once

#include "workbench/maintenance/PopupArchive.h"

class QLineEdit;
class QPlainTextEdit;

// Asks the task server to import a project; or starts KRV_RESTAURATION for a whole database, and ends the suite.
class TFormRestaurationDataKRV : public PopupArchive
{
    Q_OBJECT
public:
    TFormRestaurationDataKRV(Atelier &atelier, bool modeProjet);
    static QString titre(bool modeProjet);

    QLineEdit *ed_chemin_fichierRestauration;
    QPlainTextEdit *re_avis; // after an import

protected:
    QWidget *premierFocus() const override;

private:
    void bt_validerClick();
    void restaurerBase(const QString &fichier);
    void AfficherFin(const QString &erreur) override;
};
