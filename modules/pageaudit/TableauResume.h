#pragma once

#include "displaykit/tables/Grille.h"
#include "modules/pageaudit/Comparaison.h"

class TGestionnairePositionnementZone;
class TGestionnaireTableau;

// A row of counts for each page, behind its address, which a click opens.
class TableauResume : public Grille
{
    Q_OBJECT
public:
    struct Ligne
    {
        int page;
        QList<int> nombres;
    };

    // `titres`: of the addresses, then of each count. Columns that can be chosen raise `compteChoisi`.
    TableauResume(TGestionnairePositionnementZone &zone, const QStringList &titres, bool aChoix);

    TGestionnaireTableau *tableau() const { return m_tableau; }
    void remplir(const Comparaison &pages, const QList<Ligne> &lignes);

signals:
    // From 0.
    void compteChoisi(int compte);

private:
    TGestionnaireTableau *m_tableau;
    QList<int> m_pages; // by row of data
    QStringList m_adresses;
};

// The words of each page by kind of tag, after their total.
QStringList titresDesMots(const QString &premier);
QList<TableauResume::Ligne> motsParBalise(const Comparaison &pages);
