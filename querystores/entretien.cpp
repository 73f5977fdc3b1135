#include "querystores/entretien.h"

#include "querystores/magasins.h"

void SupprimerBasesBackup(SourceRequetes &entree)
{
    try {
        auto copies = entree.Open(get_SQL_communs(160), Valeurs().texte("NOM", "krvglobal_backup_"));
        while (copies.suivante())
            try {
                entree.ExecSQL(get_SQL_communs(161), Valeurs().texte("NOM_BASE", copies.texte("datname")));
            } catch (const Erreur &) {
                // In use: it goes next time.
            }
    } catch (const Erreur &) {
    }
}

// Runs `action` for each row of `liste`, up to the first failure.
static bool pourChaque(SourceRequetes &entree, int liste, const char *colonne, int action, const char *nom, bool brut)
{
    try {
        auto objets = entree.Open(get_SQL_communs(liste));
        while (objets.suivante()) {
            const QString objet = objets.texte(colonne);
            entree.ExecSQL(get_SQL_communs(action), brut ? Valeurs().brut(nom, objet) : Valeurs().texte(nom, objet));
        }
        return true;
    } catch (const Erreur &) {
        return false;
    }
}

bool AppliquerDroits(SourceRequetes &entree)
{
    pourChaque(entree, 162, "datname", 163, "DB", false);
    pourChaque(entree, 164, "nspname", 165, "SCHEM", false);
    pourChaque(entree, 166, "tab", 167, "TAB", true);
    pourChaque(entree, 168, "tab", 169, "TAB", true);
    return pourChaque(entree, 158, "rolname", 159, "USER_NAME", false);
}
