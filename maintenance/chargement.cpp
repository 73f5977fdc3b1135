#include "maintenance/chargement.h"

#include "querystores/SQL_sauvegarde.h"
#include "querystores/schemas.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesArchives.h"
#include "runtime/database/Copie.h"

#include <QLocale>

static const int ENCOMBREMENT = 4;       // rows with their indexes and the server's log, against their text
static const qint64 GRANDE_TABLE = 5000; // from here on, an index is made faster than it is kept up

// One text that doesn't decipher would make every list of its table fail.
static const struct
{
    const char *schema, *table, *colonne;
} CHIFFREES[] = {
    {"commun", "projet", "nom"},
    {"commun", "projet", "nomprofilvar"},
    {"commun", "dernierrapport", "nomana"},
    {"commun", "ga_compte", "refresh_token"},
    {"commun", "ga_vue", "chaineid"},
    {"commun", "ga_vue", "url"},
    {"commun", "ga_rapprochement", "chaineid"},
    {"commun", "ga_rapprochement", "url"},
    {"commun", "gsc_compte", "refresh_token"},
    {"commun", "gsc_compte", "login"},
    {"commun", "gsc_compte", "mdp"},
    {"commun", "gsc_compte", "cookie"},
    {"prj", "profils", "nom"},
    {"prj", "url", "nomdomaine"},
    {"prj", "mc", "mc"},
};

static void dechiffrer(SourceRequetes &base, const QString &schema)
{
    for (const auto &c : CHIFFREES)
        if (schema.startsWith(c.schema))
            base.Open(SQL_sauvegarde::dechiffrer_colonne,
                      Valeurs().texte("SCHEMA", schema).texte("TABLE", c.table).texte("COLONNE", c.colonne));
}

Chargement::Chargement(SourceRequetes &base, const LecteurArchive &archive, SuiviTravail &avancement)
    : m_archive(archive), m_avancement(avancement), m_disque(base)
{
    exigerPlace(ENCOMBREMENT * archive.tailleDepliee());
    avancement.commencer(archive.resume().lignes());
}

// The user is told what the whole archive takes, also half-way: by then what was loaded is gone again.
void Chargement::exigerPlace(qint64 octets) const
{
    if (m_disque.aLaPlace(octets))
        return;
    const qint64 besoin = ENCOMBREMENT * m_archive.tailleDepliee() + DisqueBase::reserve;
    throw ErreurArchive(RESTAURATION_SANS_ESPACE,
                        remplir(TexteSauvegarde::espaceNecessaire(),
                                {{"ESPACE", QLocale::c().formattedDataSize(besoin, 1, QLocale::DataSizeSIFormat)}}));
}

void Chargement::verifierCle(SourceRequetes &base) const
{
    if (m_archive.resume().cle != temoinDeLaCle(base))
        throw ErreurArchive(ARCHIVE_AUTRE_CLE, TextesArchives::autreCle());
}

void Chargement::charger(Transaction &t, const SchemaArchive &schema, const QString &nom)
{
    m_avancement.avancer();
    CreerSchema(t, nom, schema.version);
    verifierCle(t); // a new database can tell only now
    essayer(t, [&] { remplirSchema(t, schema, nom); });
}

void Chargement::adapter(Transaction &t, const QString &nom) const
{
    essayer(t, [&] {
        MettreAJourSchema(t, nom);
        dechiffrer(t, nom);
    });
    t.ExecSQL(SQL_sauvegarde::analyser_tables, Valeurs().brut("TABLES", nomsSQL(lireTables(t, '^' + nom + '$'))));
}

void Chargement::essayer(Transaction &t, const std::function<void()> &action) const
{
    try {
        t.proteger(action);
    } catch (const ErreurSQL &erreur) {
        m_avancement.avancer();
        if (erreur.passagere()) // a full disk damages nothing
            throw;
        temoinDeLaCle(t); // throws when the database has failed, and not the rows
        m_archive.refuser(erreur.detail.trimmed());
    }
}

void Chargement::remplirSchema(Transaction &t, const SchemaArchive &schema, const QString &nom)
{
    const QList<TableArchive> connues = lireTables(t, '^' + nom + '$');
    for (const TableArchive &connue : connues)
        t.ExecSQL(SQL_sauvegarde::vider_table, Valeurs().brut("TABLE", nomsSQL({connue})));

    QHash<QString, TableArchive> aRemplir;
    for (const TableArchive &table : schema.tables)
        aRemplir[table.nom] = table;
    for (const TableArchive &connue : connues) {
        const TableArchive table = aRemplir.take(connue.nom);
        for (const QString &colonne : table.colonnes)
            if (!connue.colonnes.contains(colonne))
                m_archive.refuser(table.nom + '.' + colonne);
        if (table.lignes > 0)
            remplirTable(t, table, nom);
    }
    if (!aRemplir.isEmpty())
        m_archive.refuser(aRemplir.begin().key());

    const QMap<QString, qint64> sequences = lireSequences(t, nom);
    for (const auto &[sequence, valeur] : schema.sequences.asKeyValueRange()) {
        if (!sequences.contains(sequence))
            m_archive.refuser(sequence);
        t.Open(SQL_sauvegarde::regler_sequence,
               Valeurs().texte("SCHEMA", nom).texte("NOM", sequence).entier("VALEUR", valeur));
    }
}

void Chargement::remplirTable(Transaction &t, const TableArchive &table, const QString &schema)
{
    // These statements are the catalogue's, about the table that our own script has just made.
    const auto executer = [&](const QString &sql) { t.ExecSQL({"Index " + schema, 0, sql}); };
    QStringList aRefaire;
    if (table.lignes >= GRANDE_TABLE) {
        TZeltoQuery index =
            t.Open(SQL_sauvegarde::index_de_la_table, Valeurs().texte("SCHEMA", schema).texte("NOM", table.nom));
        while (index.suivante()) {
            aRefaire << index.texte("refaire");
            executer(index.texte("retirer"));
        }
    }

    CopieEntrante copie(t, SQL_sauvegarde::remplir_table, tableEtColonnes({schema, table.nom, table.colonnes, 0}));
    m_archive.lire(table, [&](QByteArrayView octets) {
        exigerPlace(0);
        copie.ecrire(octets);
        m_avancement.avancer(std::count(octets.begin(), octets.end(), '\n'));
    });
    if (copie.finir() != table.lignes)
        m_archive.refuser(table.entree());

    for (const QString &sql : aRefaire) {
        m_avancement.avancer();
        exigerPlace(0);
        executer(sql);
    }
}
