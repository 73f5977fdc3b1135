#pragma once

#include "runtime/database/SourceRequetes.h"

#include <QSet>

// A keyword as one engine was asked for it, in one report.
struct RequeteMotCle
{
    int idRapport, idOr, idMc;
};
QList<RequeteMotCle> chargerRequetesEchouees(SourceRequetes &base, int idProjet, const QList<int> &rapports);

// The requests of a report that didn't come to their end. They tell nothing of a site's rank, so no screen and no
// report may take them for a loss.
class RequetesEchouees
{
public:
    RequetesEchouees() = default;
    RequetesEchouees(SourceRequetes &base, int idProjet, int idRapport);

    bool vide() const { return m_requetes.isEmpty(); }
    bool contient(int idOr, int idMc) const { return m_requetes.contains({idOr, idMc}); }

private:
    QSet<std::pair<int, int>> m_requetes;
};
