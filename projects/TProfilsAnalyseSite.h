#pragma once

#include "projects/TGestionGroupesURL.h"

// The settings of a site audit. They lie in a schema of its own, with all that the crawl finds.
class TProfilsAnalyseSite
{
public:
    // A new audit. The project may not exist yet (id -1); it has no groups then.
    static TProfilsAnalyseSite CreateDefaut(SourceRequetes &base, int idProjet);
    TProfilsAnalyseSite() = default;
    TProfilsAnalyseSite(SourceRequetes &base, const IdsRapport &ids);

    // Creates the audit when it has no profile id yet, else writes its settings; the address stays then.
    void Enregistrer(SourceRequetes &base);
    // False for a page that a mask leaves out. Groups: groupes.URLDansGroupeSelectionne.
    bool URLAutorisee(const QString &url) const;

    IdsRapport ids;
    TGestionGroupesURL groupes;
    int crawldoux = 0; // seconds between two pages
    bool robotstxt = true;
    QString nom;
    QString url;       // where the site is
    QString urlSaisie; // where the user looked for it: masks and groups may still be written so
    bool releverpr = false;
    bool verifierliensortant = true;
    bool analyselexical = true;
    bool suivrenofollow = true;
    bool analysernoindex = false;
    bool analysernoncanonique = false;
    QList<int> groupesIgnores;
    QStringList masquesIgnores;
    QString idsession; // parameter of addresses that carries a session
    int nbpages = 5000;

private:
    void Charger(SourceRequetes &base);
    void CreerProfil(SourceRequetes &base);
    void Sauvegarder(SourceRequetes &base) const;
};

// The site that an audit starts from: scheme and host, on hosts of personal pages with the first folder. The star
// of "*.exemple.fr" goes.
QString siteDeLAudit(const QString &url);
