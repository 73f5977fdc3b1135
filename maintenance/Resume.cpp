/*
 * Writes and reads the JSON summary of an archive: its project if it has one, its schemas, and
 * their tables with columns and row counts. Writing trusts the structures it is given; reading
 * checks each part before it is used, from the format down to the single table. The readers throw
 * at the first fault, so a Resume that lire returns is complete and its schemas can be used in
 * order.
 */
#include "maintenance/Resume.h"

#include "maintenance/SuiviTravail.h"
#include "platform/programme.h"
#include "projects/constantes.h"
#include "querystores/schemas.h"
#include "resources/texts/screens/TextesArchives.h"
#include "runtime/database/formatsSQL.h"
#include "runtime/dateHeure.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QRegularExpression>

static const int FORMAT = 1;

QString motifSchemas(int idProjet)
{
    if (idProjet == PROJET_SERVEUR)
        return "^(commun|prj-?[0-9]+|cr-?[0-9]+-[0-9]+)$";
    // The anchors keep neighbours out: for project 5, prj5 and cr5-12 match, but prj51 and cr51-2
    // don't.
    return QString("^(prj%1|cr%1-[0-9]+)$").arg(idProjet);
}

// Takes the first number in the name, with its sign: cr12-3 gives 12, and cr-1-4 gives -1. It
// doesn't check the form of the name.
int projetDuSchema(const QString &schema)
{
    static const QRegularExpression nombre("-?[0-9]+");
    const QRegularExpressionMatch m = nombre.match(schema);
    return m.hasMatch() ? m.captured().toInt() : PROJET_SERVEUR;
}

QList<TableArchive> Resume::tablesRemplies() const
{
    QList<TableArchive> remplies;
    for (const SchemaArchive &schema : schemas)
        for (const TableArchive &table : schema.tables)
            if (table.lignes > 0)
                remplies << table;
    return remplies;
}

qint64 Resume::lignes() const
{
    qint64 total = 0;
    for (const TableArchive &table : tablesRemplies())
        total += table.lignes;
    return total;
}

// ---- Writing

static QString enTexte(const QDateTime &date)
{
    // Milliseconds are written when there are some; lireDate accepts both forms.
    return date.toString(date.time().msec() ? "yyyy-MM-dd HH:mm:ss.zzz" : "yyyy-MM-dd HH:mm:ss");
}

static QJsonObject enJson(const ProjetArchive &projet)
{
    QJsonArray dates;
    // Each date is an array without keys, so the order here must stay the one that lireProjet
    // reads by index.
    for (const ProjetArchive::Date &d : projet.dates)
        dates.append(QJsonArray{d.nom, d.analyse, d.rapport, enTexte(d.date)});
    return {{"id", projet.id},
            {"nom", projet.nom},
            {"creation", enTexte(projet.creation)},
            {"etat", projet.etat},
            {"dates", dates}};
}

static QJsonObject enJson(const SchemaArchive &schema)
{
    QJsonObject sequences;
    for (const auto &[nom, valeur] : schema.sequences.asKeyValueRange())
        sequences[nom] = valeur;
    QJsonArray tables;
    // The schema's name isn't repeated in its tables; lireSchema puts it back into each.
    for (const TableArchive &t : schema.tables)
        tables.append(
            QJsonObject{{"nom", t.nom}, {"colonnes", QJsonArray::fromStringList(t.colonnes)}, {"lignes", t.lignes}});
    return {{"nom", schema.nom}, {"version", schema.version}, {"sequences", sequences}, {"tables", tables}};
}

QByteArray Resume::ecrire() const
{
    QJsonArray liste;
    for (const SchemaArchive &schema : schemas)
        liste.append(enJson(schema));
    QJsonObject objet{{"format", FORMAT},
                      {"genre", projet ? "projet" : "base"},
                      {"programme", get_application_version()},
                      {"date", DateHeureVersSQL(QDateTime::currentDateTime())},
                      {"cle", cle},
                      {"schemas", liste}};
    if (projet)
        objet["projet"] = enJson(*projet);
    return QJsonDocument(objet).toJson(QJsonDocument::Compact);
}

// ---- Reading

static void exiger(bool condition, const QString &quoi)
{
    // The text may come from the archive itself, so its length is cut to 100 characters.
    if (!condition)
        throw Erreur("resume.json : " + quoi.left(100));
}

static QDateTime lireDate(const QJsonValue &valeur)
{
    const QString texte = valeur.toString();
    // The day is the first 10 characters and the time starts at the 12th; the separator between
    // them isn't looked at. The two parts are checked separately, before dateHeure joins them.
    const QDate jour = QDate::fromString(texte.left(10), Qt::ISODate);
    const QTime heure = QTime::fromString(texte.mid(11), Qt::ISODateWithMs);
    exiger(jour.isValid() && heure.isValid(), "date");
    return dateHeure(jour, heure);
}

static ProjetArchive lireProjet(const QJsonValue &json)
{
    // The defaults are chosen to fail the check below: a project without an id gets
    // PROJET_SERVEUR, and one without a state gets -1.
    ProjetArchive projet{json["id"].toInt(PROJET_SERVEUR),
                         json["nom"].toString(),
                         lireDate(json["creation"]),
                         json["etat"].toInt(-1),
                         {}};
    exiger(projet.id != PROJET_SERVEUR && !projet.nom.isEmpty() &&
               (projet.etat == PROJET_ACTIF || projet.etat == PROJET_ARCHIVE),
           "projet");
    for (const QJsonValue &d : json["dates"].toArray())
        projet.dates.append({d[0].toString(), d[1].toInt(-1), d[2].toInt(-1), lireDate(d[3])});
    return projet;
}

static SchemaArchive lireSchema(const QJsonValue &json)
{
    SchemaArchive schema{json["nom"].toString(), json["version"].toInt(), {}, {}};
    // An empty list means that the program doesn't know this schema. This must be settled before
    // last() is called, which needs an element.
    const QList<int> versions = VersionsDuSchema(schema.nom);
    exiger(!versions.isEmpty(), schema.nom);
    // Tested before the membership check, which would refuse a newer version too, but as a plain
    // fault instead of telling the user that the archive is too recent.
    if (schema.version > versions.last())
        throw ErreurArchive(ARCHIVE_TROP_RECENTE, TextesArchives::tropRecente());
    exiger(versions.contains(schema.version), "version");
    const QJsonObject sequences = json["sequences"].toObject();
    for (auto s = sequences.begin(); s != sequences.end(); ++s) {
        exiger(s.value().isDouble(), s.key());
        schema.sequences[s.key()] = s.value().toInteger();
    }
    QSet<QString> noms;
    for (const QJsonValue &t : json["tables"].toArray()) {
        const TableArchive table{schema.nom, t["nom"].toString(), t["colonnes"].toVariant().toStringList(),
                                 t["lignes"].toInteger(-1)};
        // A missing row count reads as -1 and is refused. With each count below 2^40, the sum in
        // Resume::lignes stays within a qint64 for up to 2^23 tables. A table named twice in one
        // schema is refused as well.
        exiger(table.lignes >= 0 && table.lignes < qint64(1) << 40 && !table.colonnes.isEmpty() &&
                   !noms.contains(table.nom),
               table.nom);
        noms << table.nom;
        schema.tables << table;
    }
    return schema;
}

Resume Resume::lire(const QByteArray &texte)
{
    const QJsonDocument json = QJsonDocument::fromJson(texte);
    // Text that isn't JSON gives a null document, whose format reads as 0: it passes here and is
    // refused on the next check.
    if (json["format"].toInt() > FORMAT)
        throw ErreurArchive(ARCHIVE_TROP_RECENTE, TextesArchives::tropRecente());
    exiger(json["format"].toInt() == FORMAT, "format");

    Resume resume;
    resume.cle = json["cle"].toString();
    if (json["genre"].toString() == "projet")
        resume.projet = lireProjet(json["projet"]);
    else
        exiger(json["genre"].toString() == "base", "genre");

    // The names allowed depend on the project just read, so an archive of project 5 can't bring in
    // a schema of project 6 or "commun".
    const QRegularExpression admis(motifSchemas(resume.projet ? resume.projet->id : PROJET_SERVEUR));
    const QString premier = resume.projet ? QString("prj%1").arg(resume.projet->id) : "commun";
    QSet<QString> noms;
    for (const QJsonValue &s : json["schemas"].toArray()) {
        const SchemaArchive schema = lireSchema(s);
        exiger(admis.match(schema.nom).hasMatch() && !noms.contains(schema.nom), schema.nom);
        noms << schema.nom;
        // The main schema goes to the front and the others keep their order: cr5-1, prj5, cr5-2
        // becomes prj5, cr5-1, cr5-2.
        resume.schemas.insert(schema.nom == premier ? 0 : resume.schemas.size(), schema);
    }
    // Also refuses an archive whose list of schemas is absent or empty.
    exiger(noms.contains(premier), premier);
    return resume;
}
