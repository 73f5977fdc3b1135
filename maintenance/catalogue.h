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
    // Throws ErreurArchive unless that much is free, and a reserve beyond it.
    void exiger(qint64 octets) const;

private:
    QByteArray m_dossier;
};
