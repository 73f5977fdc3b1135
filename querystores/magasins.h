#pragma once

#include "runtime/Enonce.h"

// One getter a store. A number without a statement is an error that names store and number.
Enonce get_SQL_communs(int n);
Enonce get_SQL_gestionProjets(int n);
Enonce get_SQL_vjx(int n);
Enonce get_SQL_exportation(int n);
Enonce get_SQL_groupes(int n);
Enonce get_SQL_performance(int n);
Enonce get_SQL_concurrence(int n);
Enonce get_SQL_popularite(int n);
Enonce get_SQL_indexation(int n);
Enonce get_SQL_analyseSite(int n);
Enonce get_SQL_backoffice(int n);
Enonce get_SQL_versionBDD(int n);
Enonce get_SQL_Options(int n);
Enonce get_SQL_collecte(int n); // of the collection engine

// Entry 152 of SQL_communs is no statement but the password of the database, known once a program has opened it.
void RemplacerMotDePasse(const QString &nouveau);
