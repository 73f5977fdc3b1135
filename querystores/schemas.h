#pragma once

#include "runtime/database/SourceRequetes.h"

// The database schemas: one that all projects share, one a project, one a site audit. Their scripts lie in
// resources/schemas/, one file a version. Each routine works in one transaction, or in the caller's.

void CreerSchemaCommun(SourceRequetes &base);
void CreerSchemaProjet(SourceRequetes &base, qint64 idProjet);
void CreerSchemaCrawl(SourceRequetes &base, qint64 idProjet, qint64 idAnalyse);

// Before a schema is used: runs the steps that it lacks, each in a transaction of its own. A schema that is
// newer than this program is refused.
void MettreAJourSchemaCommun(SourceRequetes &base);
// The same for every project and audit schema of the database. A damaged one stays behind, and the log names it: false.
bool MettreAJourSchemas(SourceRequetes &base);
// Whether a project stayed behind. It isn't opened then, nor exported, and nothing is collected into it.
bool ProjetEnRetard(SourceRequetes &base, qint64 idProjet);
// Whether all have been brought to the versions that this program knows. What comes later is made or restored in them.
bool SchemasAJour(SourceRequetes &base);
void NoterSchemasAJour(SourceRequetes &base);

// By a schema's name ("commun", "prj3", "cr3-4"), for archives, which hold the rows of one version.
QList<int> VersionsDuSchema(const QString &nom); // oldest first; none for a name that no schema of the suite can have
int LireVersionSchema(SourceRequetes &base, const QString &nom);
void CreerSchema(SourceRequetes &base, const QString &nom, int version);
void MettreAJourSchema(SourceRequetes &base, const QString &nom);
