#pragma once

#include "maintenance/Resume.h"
#include "runtime/database/SourceRequetes.h"

// What the database says of itself, for backup and loading alike.

// The tables of the schemas whose names match, without their counts and without the tables of versions.
QList<TableArchive> lireTables(SourceRequetes &base, const QString &motif);
QMap<QString, qint64> lireSequences(SourceRequetes &base, const QString &schema);
QString temoinDeLaCle(SourceRequetes &base);

// Quoted, for names that come from the catalogue or were found in it.
QString nomsSQL(const QList<TableArchive> &tables);
Valeurs tableEtColonnes(const TableArchive &table);

// The disk of the database. PostgreSQL stops when it is full, so whoever fills it gives up before.
class DisqueBase
{
public:
    explicit DisqueBase(SourceRequetes &base);
    // Bytes; nothing for a server on another machine.
    std::optional<qint64> libre() const;
    // False unless that much is free, and the reserve beyond it.
    bool aLaPlace(qint64 octets = 0) const;
    bool porte(const QString &dossier) const;

    static inline qint64 reserve = 200 << 20;

private:
    QByteArray m_dossier;
};
