#pragma once

#include "UExport/models/TUnModelExportation.h"
#include "displaykit/DernierTravail.h"
#include "displaykit/tables/TableauResultats.h"
#include "reporting/ContexteExport.h"

// The models of the project, then the common ones. Its owner says what the columns show.
class TableauModeles : public TableauResultats
{
    Q_OBJECT
public:
    static constexpr int Icone = 30; // the width of a column of icons

    TableauModeles(const ContexteExport &contexte, QObject *parent);

    // Returns at once; `charges` follows, upon which the owner calls montrer(). After a failure the rows stay.
    void charger();
    void montrer(const QList<ColonneTableau> &colonnes, const LignesTableau &communes);

    QList<TUnModelExportation> modeles;

signals:
    void charges();

private:
    const ContexteExport &m_contexte;
    DernierTravail m_lecture;
};

// The name, with these style codes; that of a common model is in italics, with a lock.
Cellule celluleNom(const TUnModelExportation &modele, const QString &codes);
