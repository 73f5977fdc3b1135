#pragma once

#include "collection/google/TAPIGoogleV3_CompteGoogle.h"

struct MesuresVisites
{
    qint64 visites = 0, objectifs = 0;
    double revenu = 0;

    MesuresVisites &operator+=(const MesuresVisites &autres)
    {
        visites += autres.visites;
        objectifs += autres.objectifs;
        revenu += autres.revenu;
        return *this;
    }
};

// The visits that came from one search engine, by one keyword, to one page; the texts are Google's.
struct LigneVisites
{
    QString source, motCle, page;
    MesuresVisites mesures;
};

// All rows of a view for the week that starts on this Monday. Throws an Erreur unless every page came and could be
// read: no failure passes for a week without visits.
QList<LigneVisites> demanderSemaine(TAPIGoogleV3_http &http, TAPIGoogleV3_CompteGoogle &compte, const QString &vue,
                                    QDate lundi);
