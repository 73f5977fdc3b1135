#pragma once

#include "runtime/database/Enonce.h"

// A statement by its store and number. Each one has a name, made from the name of its file; the build
// writes a header for each store:
//
//     #include "querystores/SQL_communs.h"
//     base.Open(SQL_communs::lire_profil, valeurs);
//
// Each store also has a getter by number, get_SQL_communs(135).
struct RefEnonce
{
    const char *magasin;
    int numero;
    operator Enonce() const; // throws an error with store and number when there is none
};

// Entry 152 of SQL_communs is no statement but the password of the database, known once a program has opened it.
void RemplacerMotDePasse(const QString &nouveau);
