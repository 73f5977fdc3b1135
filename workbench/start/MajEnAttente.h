#pragma once

#include <QList>
#include <QString>

// A program update that is offered. Those of one program follow each other.
struct MajEnAttente
{
    QString code; // of the program
    QString version;
    QString genre; // "O": must be installed; "NE": listed, not downloaded
    QString description;
    QString empreinte; // SHA-256 of the installer
    QString date;      // yyyy-mm-dd
    QString installeur;
    QString titre; // heading of the program's group

    bool majeure() const { return genre == "O"; }
};

struct AnnoncesMAJ
{
    QList<MajEnAttente> maj;
    QString date, info;        // the maker's news
    QString empreinteSP1 = {}; // of the installer that repairs, where the service has one
};

// The answer of the update service, without the versions that aren't above the installed one. Throws when it can't be
// read.
AnnoncesMAJ lireAnnoncesMAJ(const QByteArray &json, const QString &installee);
// Tells one list from another.
QString resumeMAJ(const QList<MajEnAttente> &maj);
bool contientMajeure(const QList<MajEnAttente> &maj);
QList<MajEnAttente> aTelecharger(QList<MajEnAttente> maj);
// What a damaged installation, or a task server that couldn't start, leads to.
MajEnAttente majSP1(const QString &empreinte);
