#pragma once

#include "runtime/database/SourceRequetes.h"

struct TAPIGoogleV3_unRapprochement
{
    QString url, chaineId; // a site, as projects hold it, and its view
};

// Which Analytics view belongs to which site: one at most, whatever the project. A change is stored before the list
// shows it.
class TAPIGoogleV3_rapprochement
{
public:
    TAPIGoogleV3_rapprochement() = default;
    explicit TAPIGoogleV3_rapprochement(SourceRequetes &base);

    // Null for none.
    const TAPIGoogleV3_unRapprochement *getRapprochement(const QString &url) const;
    void associer(SourceRequetes &base, const QString &url, const QString &chaineId);
    void dissocier(SourceRequetes &base, const QString &url);

    QList<TAPIGoogleV3_unRapprochement> rapprochements;
    QStringList domaines; // the sites of all projects but the example, each once
};

struct SiteDeProjet
{
    int projet, id;
    QString domaine;
    bool actif; // its project is
};

// Of all projects but the example, oldest first. Two statements, however many there are.
QList<SiteDeProjet> sitesDesProjets(SourceRequetes &base);
