#pragma once

#include "displaykit/TFrameAttendre.h"
#include "projects/TGestionProjets.h"
#include "workbench/maintenance/PopupArchive.h"

class TZeltoComboBox;

// Asks the task server for a backup of the whole database, or for the export of one of the projects.
class TFormSauvegardeDataKRV : public PopupArchive
{
    Q_OBJECT
public:
    TFormSauvegardeDataKRV(Atelier &atelier, bool modeProjet, const QList<TUnProjet> &projets, int idProjet);
    static QString titre(bool modeProjet);

    TZeltoComboBox *cb_listeprojets;

private:
    QString demanderFichier();
    void bt_validerClick();
    void bt_annulerClick();
    void AfficherFin(const QString &erreur) override;

    TFrameAttendre FrameAttendre1;
    bool fermerALaFin = false;
};
