#pragma once

#include "collection/google/TAPIGoogleV3_rapprochement.h"
#include "collection/google/analytics/demanderSemaine.h"

#include <QHash>

// A site of a project that gets the visits of a view.
class SiteMesure
{
public:
    // Reads what the project holds so far. `completer`: the newest stored week is due again, since Google adds to it.
    SiteMesure(SourceRequetes &base, const SiteDeProjet &site, QDate aujourdhui, bool completer = true);

    // Puts the week in place of what was stored of it, in one transaction and as many statements whatever its size.
    // False when the site or its project is gone.
    bool ecrireSemaine(SourceRequetes &base, QDate lundi, const QList<LigneVisites> &lignes) const;

    SiteDeProjet site;
    QList<QDate> semaines; // the Mondays to ask for: those that are missing, and the one to complete

private:
    QHash<QString, int> m_moteurs; // `idorana` by the name of an engine family
};

// A landing page without scheme, host and the site's own folder; it starts with "/".
QString pageMesuree(const QString &site, const QString &page);

// Links the project's keywords to those that Analytics names, wherever their texts are equal.
void Analytics_MajProjet(SourceRequetes &base, int projet);
