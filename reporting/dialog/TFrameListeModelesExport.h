#pragma once

#include "UExport/models/TUnModelExportation.h"
#include "reporting/ContexteExport.h"

#include <QWidget>

class QStackedLayout;
class TableauModeles;
class TFrameNouveauModelExport;
class TZeltoButton;

// The second panel of the export dialog: marks, deletes and copies models, and asks for their editor.
class TFrameListeModelesExport : public QWidget
{
    Q_OBJECT
public:
    explicit TFrameListeModelesExport(const ContexteExport &contexte);

    void ChargerModeles();
    // Read anew, in place of the frame of a new model.
    void AfficherListe();

    TableauModeles *const adv_listeModeles;
    TZeltoButton *const bt_nouveaumodele;
    TFrameNouveauModelExport *const FrameNouveauModelExport1;

signals:
    // Leave was granted: whoever hears this gives it back.
    void editer(const TUnModelExportation &modele);

private:
    void montrerModeles();
    QString bulle(int colonne, int ligne) const;
    // What common models refuse; the others ask for leave first.
    void avecAccord(const TUnModelExportation &modele, const std::function<void()> &suite);
    void basculerFavori(const TUnModelExportation &modele);
    void supprimer(const TUnModelExportation &modele);
    void creer(const QString &nom, const TUnModelExportation &source);

    const ContexteExport &m_contexte;
    QStackedLayout *const m_vues;
};
