#include "querystores/schemas.h"

struct ScriptRange
{
    const char *genre;
    int version;
    const char *sql;
};
#include "schemas.inc"

namespace {
// One schema: its scripts, the table that holds its version, and the values of its placeholders.
struct Schema
{
    QByteArray genre;
    QString nom;
    const char *colonne;
    Valeurs valeurs;
};

Schema commun()
{
    // The names of the first report models stay placeholders: the programs replace them when they show them.
    return {"commun", "commun", "vers", Valeurs().texte("MOD1", "[*MOD1*]").texte("MOD2", "[*MOD2*]")};
}

Schema projet(qint64 id)
{
    return {"projet", QString("prj%1").arg(id), "vers", Valeurs().entier("NUMPRJ", id)};
}

Schema crawl(qint64 idProjet, qint64 idAnalyse)
{
    return {"crawl", QString("cr%1-%2").arg(idProjet).arg(idAnalyse), "version",
            Valeurs().entier("IDP", idProjet).entier("IDA", idAnalyse)};
}

void lancer(SourceRequetes &base, const Schema &schema, const ScriptRange &script)
{
    Transaction t(base);
    t.ExecSQL({"Schéma " + schema.nom, script.version, QString::fromUtf8(script.sql), "MOD1,MOD2"}, schema.valeurs);
    // The caller's transaction goes on after the script.
    t.ExecSQL({"Schéma " + schema.nom, script.version, "SET LOCAL search_path = DEFAULT"});
    t.valider();
}

void creer(SourceRequetes &base, const Schema &schema)
{
    Transaction t(base);
    for (const ScriptRange &script : SCRIPTS)
        if (script.genre == schema.genre)
            lancer(t, schema, script);
    t.valider();
}

// Reads the version, under a lock when an upgrade follows, so that two programs don't run one step twice.
int version(SourceRequetes &base, const Schema &schema, bool verrou)
{
    if (verrou)
        base.Open({"Schéma " + schema.nom, 0, "SELECT pg_advisory_xact_lock(hashtext([*NOM*]))"},
                  Valeurs().texte("NOM", schema.nom));
    auto q = base.Open({"Schéma " + schema.nom, 0, R"(SELECT max([*COL*]) FROM "[*NOM*]".version)"},
                       Valeurs().texte("NOM", schema.nom).brut("COL", schema.colonne));
    q.suivante();
    return int(q.entier(0));
}

void mettreAJour(SourceRequetes &base, const Schema &schema)
{
    int actuelle = version(base, schema, false), connue = 0;
    for (const ScriptRange &script : SCRIPTS)
        if (script.genre == schema.genre)
            connue = script.version;
    if (actuelle > connue)
        throw Erreur(QString("Le schéma %1 a la version %2, ce programme ne connaît que la version %3. "
                             "Installez une version plus récente du programme.")
                         .arg(schema.nom)
                         .arg(actuelle)
                         .arg(connue));
    for (const ScriptRange &script : SCRIPTS) {
        if (script.genre != schema.genre || script.version <= actuelle)
            continue;
        Transaction t(base);
        actuelle = version(t, schema, true);
        if (script.version > actuelle)
            lancer(t, schema, script);
        t.valider();
    }
}
} // namespace

void CreerSchemaCommun(SourceRequetes &base)
{
    creer(base, commun());
}

void CreerSchemaProjet(SourceRequetes &base, qint64 idProjet)
{
    creer(base, projet(idProjet));
}

void CreerSchemaCrawl(SourceRequetes &base, qint64 idProjet, qint64 idAnalyse)
{
    creer(base, crawl(idProjet, idAnalyse));
}

void MettreAJourSchemaCommun(SourceRequetes &base)
{
    mettreAJour(base, commun());
}

void MettreAJourSchemaProjet(SourceRequetes &base, qint64 idProjet)
{
    mettreAJour(base, projet(idProjet));
}

void MettreAJourSchemaCrawl(SourceRequetes &base, qint64 idProjet, qint64 idAnalyse)
{
    mettreAJour(base, crawl(idProjet, idAnalyse));
}
