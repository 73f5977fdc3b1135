#pragma once

#include <QDateTime>
#include <QMap>
#include <QStringList>

#include <optional>

struct TableArchive
{
    QString schema, nom;
    QStringList colonnes;
    qint64 lignes = 0;

    QString entree() const { return schema + '/' + nom + ".copy"; }
    bool operator==(const TableArchive &) const = default;
};

struct SchemaArchive
{
    QString nom;
    int version = 0;
    QMap<QString, qint64> sequences; // the last number given out
    QList<TableArchive> tables;
};

struct ProjetArchive
{
    struct Date // a row of commun.parametredate
    {
        QString nom;
        int analyse = -1, rapport = -1;
        QDateTime date;
    };
    int id = -1;
    QString nom;
    QDateTime creation;
    int etat = 0;
    QList<Date> dates;
};

// What an archive holds: its entry "resume.json".
struct Resume
{
    QString cle;                         // a known word under the name key
    std::optional<ProjetArchive> projet; // none: the whole database
    QList<SchemaArchive> schemas;        // once read, "commun" or the project's own comes first

    QList<TableArchive> tablesRemplies() const;
    qint64 lignes() const;

    QByteArray ecrire() const;
    // Throws ErreurArchive for what a newer program wrote, and an Erreur that names whatever else is wrong.
    static Resume lire(const QByteArray &json);
};

// A regular expression for the names of one project's schemas; with PROJET_SERVEUR, of all schemas of the suite.
QString motifSchemas(int idProjet);
// The project that a schema belongs to, PROJET_SERVEUR for "commun".
int projetDuSchema(const QString &schema);
