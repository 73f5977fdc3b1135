#pragma once

#include "maintenance/archive.h"
#include "maintenance/catalogue.h"

// Brings the schemas of an archive into a database, for import and restore.
class Chargement
{
public:
    // Throws when the database's disk has no room for the archive.
    Chargement(SourceRequetes &base, const LecteurArchive &archive, SuiviTravail &avancement);

    // Makes the schema `nom` at the version of `schema` and fills it.
    void charger(Transaction &t, const SchemaArchive &schema, const QString &nom);
    // Upgrades it and deciphers its texts. Where it is damaged this throws, and leaves it as it was filled.
    void adapter(Transaction &t, const QString &nom) const;
    // Throws unless the archive's texts are enciphered under the key of this database.
    void verifierCle(SourceRequetes &base) const;

private:
    void essayer(Transaction &t, const std::function<void()> &action) const;
    void exigerPlace(qint64 octets) const;
    void remplirSchema(Transaction &t, const SchemaArchive &schema, const QString &nom);
    void remplirTable(Transaction &t, const TableArchive &table, const QString &schema);

    const LecteurArchive &m_archive;
    SuiviTravail &m_avancement;
    const DisqueBase m_disque;
};
