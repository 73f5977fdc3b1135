#pragma once

#include <QList>
#include <QString>

// A search engine of a report.
struct TindOr
{
    int id = -1;
    QString nom;
    bool choisi = false;
    int ponderation = 100; // percent
};

// A site of a report.
struct TindUrl
{
    int id = -1;
    QString url;
    bool propr = false; // the project's own site
    int pr = -2;
};

// A keyword of a report, or one typed for an analysis.
struct Tindmc
{
    int id = -1; // not stored yet
    QString mc;
    bool choisi = false;
    qint64 score = 0; // weight; 0 and below: none was typed
    int volume = -3;  // searches a month; negative: not known
};

// A position found.
struct TindPos
{
    int position = 0;
    int idmc = -1, idor = -1, idurl = -1;
    QString urldet, titre;
};

// What a report covers, or what an analysis is set up with.
struct TdatasetOR
{
    int idProjet = -1, idRapport = -1;
    int profondeur = 0;
    bool vjxactif = false;
    QList<TindOr> moteurs;
    QList<TindUrl> urls;
    QList<Tindmc> motsCles;
    QList<TindPos> positions;

    // Empties the lists; the rest stays.
    void Vider();
    // By id, empty when there is none.
    QString NomOR(int id) const;
    QString NomURL(int id) const;
    // Place in the list, -1 when there is none.
    int IndiceOR(int id) const;
    int IndiceURL(int id) const;
};

// A search engine of the library that the user chooses from.
struct TOutilDispo
{
    int id = -1;
    QString nom;
    int pays = 0, langue = 0, typeOR = 1;
    bool filtre = false;
    bool selectionne = false;
};
