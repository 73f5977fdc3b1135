#pragma once

#include "UExport/models/TUnModelExportation.h"
#include "displaykit/DernierTravail.h"
#include "displaykit/tables/Grille.h"
#include "reporting/ContexteExport.h"

class TGestionnaireTableau;

// A row for each model of the project, then for each common one. Its owner says what the columns show.
class GrilleModeles : public Grille
{
    Q_OBJECT
public:
    static constexpr int NOM = 1;

    GrilleModeles(const ContexteExport &contexte, int colonnes);

    // Returns at once; `chargee` follows. After a failure the rows stay.
    void charger();
    // The name, with these style codes; that of a common model is in italics, with a lock.
    Cellule celluleNom(int ligne, const QString &codes) const;

    QList<TUnModelExportation> modeles; // by row
    TGestionnaireTableau *const tableau;

signals:
    void chargee();

private:
    void remplirLignes();

    const ContexteExport &m_contexte;
    DernierTravail m_lecture;
};
