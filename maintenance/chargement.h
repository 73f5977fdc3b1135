#pragma once

#include "maintenance/archive.h"
#include "maintenance/catalogue.h"

// Brings the schemas of an archive into a database, for import and restore.
class Chargement
{
public:
    // Throws when the database's disk has no room for the archive.
    Chargement(SourceRequetes &base, const LecteurArchive &archive, SuiviTravail &avancement);

    // Makes the schema `nom` at the version of `schema`, fills it and upgrades it.
    void charger(Transaction &t, const SchemaArchive &schema, const QString &nom);
    // Throws unless the archive's texts are enciphered under the key of this database.
    void verifierCle(SourceRequetes &base) const;

private:
    void exigerPlace(qint64 octets) const;
    void remplirSchema(Transaction &t, const SchemaArchive &schema, const QString &nom);
    void remplirTable(Transaction &t, const TableArchive &table, const QString &schema);

    const LecteurArchive &m_archive;
    SuiviTravail &m_avancement;
    const DisqueBase m_disque;
};
