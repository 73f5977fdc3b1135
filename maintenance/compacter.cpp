#include "maintenance/compacter.h"

#include "maintenance/catalogue.h"
#include "querystores/SQL_sauvegarde.h"
#include "resources/texts/screens/TextesArchives.h"
#include "runtime/TGestionnaireLogKRVV4.h"

static bool aCompacter(SourceRequetes &base, const DisqueBase &disque, const TableArchive &table, const Valeurs &nom)
{
    if (base.Open(SQL_sauvegarde::analyse_active, Valeurs().entier("IDP", projetDuSchema(table.schema))).suivante())
        return false;
    Transaction t(base);
    t.ExecSQL(SQL_sauvegarde::verrouiller_table, nom); // throws where somebody uses it, who may take long
    t.ExecSQL(SQL_sauvegarde::analyser_tables, Valeurs().brut("TABLES", nomsSQL({table})));
    TZeltoQuery octets =
        t.Open(SQL_sauvegarde::remplissage, Valeurs().texte("SCHEMA", table.schema).texte("NOM", table.nom));
    t.valider(); // undone, it would still keep the server from analysing the table itself
    if (!octets.suivante() || octets.entier("utile") * 2 > octets.entier("taille"))
        return false;
    // The new files, and as much of the server's log.
    return disque.libre() && disque.aLaPlace(2 * (octets.entier("utile") + octets.entier("index")));
}

void compacterTables(SourceRequetes &base, SuiviTravail &avancement)
{
    avancement.decrire(TextesArchives::compactage());
    const DisqueBase disque(base);
    for (TZeltoQuery grande = base.Open(SQL_sauvegarde::grandes_tables); grande.suivante();) {
        avancement.avancer();
        const TableArchive table{grande.texte("schema"), grande.texte("nom"), {}, 0};
        const Valeurs nom = Valeurs().brut("TABLE", nomsSQL({table}));
        try {
            if (aCompacter(base, disque, table, nom))
                base.ExecSQL(SQL_sauvegarde::compacter_table, nom);
        } catch (const ErreurSQL &erreur) {
            avancement.avancer();
            writeLog("compacterTables -> " + erreur.detail);
        }
    }
}
