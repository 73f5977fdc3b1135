#pragma once

#include "results/site/TAnalyseListePages.h"

struct PageDetaillee : TAnalysePage
{
    QStringList groupes;
    QString titre, description, h1;
    EtatBalise etatTitre = {}, etatDescription = {}, etatH1 = {};
    int liensCasses = 0, nofollow = 0; // of the links that it sends
    QString chemin;                    // anchors from the last click back to the first, joined by " > "
    QString principauxMots;
};

// Every page, highest LinkRank first.
QList<PageDetaillee> ChargerTabAnalyseSite(SourceRequetes &base, const RapportSite &rapport);
