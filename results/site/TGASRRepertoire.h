#pragma once

#include "results/site/RapportSite.h"

// A directory or a page within a directory.
struct TGASRUnElement
{
    QString nom; // as it is shown
    QString chemin;
    int pages = 1;
    int etat = -1; // this and the id: of a page
    int idPage = 0;
    bool racine = false; // stands for the pages that lie directly in the level
};

// "(contains 2% of the pages - 6 pages)"
QString texteContenu(const QString &pourCent, int pages);

// One level of the site's directories.
struct TGASRRepertoire
{
    // A path begins and ends with "/".
    static TGASRRepertoire Charger(SourceRequetes &base, const RapportSite &rapport, const QString &chemin = "/");

    // Else its chart would be a single slice.
    bool aDesRepertoires() const { return !repertoires.isEmpty() && !repertoires.first().racine; }
    double partDuSite() const { return partEnPourCent(pagesSousChemin, pagesDuSite); }
    double part(const TGASRUnElement &element) const { return partEnPourCent(element.pages, pagesSousChemin); }

    QString chemin;
    QList<TGASRUnElement> repertoires; // most pages first, then the root entry
    QList<TGASRUnElement> sansPage;    // directories that hold redirects and errors alone
    QList<TGASRUnElement> pages;       // with the redirects and errors that lie there
    int pagesDuSite = 0, pagesSousChemin = 0;
};
