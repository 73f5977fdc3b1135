#include "querystores/entretien.h"

#include "querystores/SQL_communs.h"

void SupprimerBasesBackup(SourceRequetes &entree)
{
    try {
        auto copies = entree.Open(SQL_communs::lister_copies, Valeurs().texte("NOM", "krvglobal_backup_"));
        while (copies.suivante())
            try {
                entree.ExecSQL(SQL_communs::supprimer_base, Valeurs().texte("NOM_BASE", copies.texte("datname")));
            } catch (const Erreur &) {
                // In use: it goes next time.
            }
    } catch (const Erreur &) {
    }
}

// Runs `action` for each row of `liste`, up to the first failure.
static bool pourChaque(SourceRequetes &entree, const RefEnonce &liste, const char *colonne, const RefEnonce &action,
                       const char *nom, bool brut)
{
    try {
        auto objets = entree.Open(liste);
        while (objets.suivante()) {
            const QString objet = objets.texte(colonne);
            entree.ExecSQL(action, brut ? Valeurs().brut(nom, objet) : Valeurs().texte(nom, objet));
        }
        return true;
    } catch (const Erreur &) {
        return false;
    }
}

bool AppliquerDroits(SourceRequetes &entree)
{
    pourChaque(entree, SQL_communs::lister_bases, "datname", SQL_communs::droits_base, "DB", false);
    pourChaque(entree, SQL_communs::lister_schemas, "nspname", SQL_communs::droits_schema, "SCHEM", false);
    pourChaque(entree, SQL_communs::lister_tables, "tab", SQL_communs::droits_table, "TAB", true);
    pourChaque(entree, SQL_communs::lister_sequences, "tab", SQL_communs::droits_sequence, "TAB", true);
    return pourChaque(entree, SQL_communs::lister_roles, "rolname", SQL_communs::permettre_connexion, "USER_NAME",
                      false);
}
