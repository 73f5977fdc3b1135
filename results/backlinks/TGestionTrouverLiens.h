#pragma once

#include "results/backlinks/RapportLiens.h"

struct TGestionTrouverLiensUnSiteLiant
{
    int id = -1;
    QString nom; // without its protocol
    int pr = PR_ATTENDU;
    QList<int> liens; // to each site of the report
};

struct ConditionLiens
{
    enum Genre { Desactive, AvecLien, SansLien };
    Genre genre = Desactive;
    int site = 0; // its place in the report
};

// The sites that link to any site of a report, by name.
class TGestionTrouverLiens
{
public:
    TGestionTrouverLiens(SourceRequetes &base, const RapportLiens &rapport);

    // Those that meet all conditions.
    QList<TGestionTrouverLiensUnSiteLiant> Filtrer(const QList<ConditionLiens> &conditions) const;
    int nombre() const { return m_sitesLiants.size(); }

private:
    QList<TGestionTrouverLiensUnSiteLiant> m_sitesLiants;
};
