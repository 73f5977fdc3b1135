#pragma once

#include "UExport/models/TgestionModelExportation.h"
#include "displaykit/DernierTravail.h"
#include "reporting/ContexteExport.h"

#include <QFrame>

class QLineEdit;
class TZeltoButton;
class TZeltoComboBox;

// Makes a model of the project: a blank one, or a copy of any other.
class TFrameNouveauModelExport : public QFrame
{
    Q_OBJECT
public:
    // Values of `cb_apartirde2`; the others are places among the common and favourite models.
    enum Source { PAGE_BLANCHE = -1, MODELE_EXISTANT = -2 };

    explicit TFrameNouveauModelExport(const ContexteExport &contexte);

    // Proposes that name and, where it has an id, that model to copy.
    void initialiser(const QString &nom, const TUnModelExportation &source);

    QLineEdit *const ed_nom;
    TZeltoComboBox *const cb_apartirde2, *const cb_projet2, *const cb_model2;
    TZeltoButton *const bt_Validation, *const bt_annuler;

signals:
    void ferme();

private:
    void proposer(const TUnModelExportation &source);
    void choisirSource();
    void chargerProjet(int idModele);
    void creer();
    void refuser(const QString &message);

    const ContexteExport &m_contexte;
    QWidget *const m_existant;
    TgestionModelExportation m_gestion;
    DernierTravail m_lecture; // of the chosen project's models
};
