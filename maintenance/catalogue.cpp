#include "maintenance/catalogue.h"

#include "querystores/SQL_sauvegarde.h"

#include <QFile>
#include <QJsonDocument>

#include <sys/stat.h>
#include <sys/statvfs.h>

QList<TableArchive> lireTables(SourceRequetes &base, const QString &motif)
{
    QList<TableArchive> tables;
    for (TZeltoQuery q = base.Open(SQL_sauvegarde::tables, Valeurs().texte("MOTIF", motif)); q.suivante();)
        tables.append({q.texte("schema"), q.texte("nom"),
                       QJsonDocument::fromJson(q.texte("colonnes").toUtf8()).toVariant().toStringList(), 0});
    return tables;
}

QMap<QString, qint64> lireSequences(SourceRequetes &base, const QString &schema)
{
    QMap<QString, qint64> sequences;
    for (TZeltoQuery q = base.Open(SQL_sauvegarde::sequences, Valeurs().texte("SCHEMA", schema)); q.suivante();)
        sequences[q.texte("nom")] = q.entier("valeur");
    return sequences;
}

QString temoinDeLaCle(SourceRequetes &base)
{
    TZeltoQuery q = base.Open(SQL_sauvegarde::temoin_de_la_cle);
    q.suivante();
    return q.texte(0);
}

static QString citer(QString nom)
{
    return '"' + nom.replace('"', "\"\"") + '"';
}

QString nomsSQL(const QList<TableArchive> &tables)
{
    QStringList noms;
    for (const TableArchive &table : tables)
        noms << citer(table.schema) + '.' + citer(table.nom);
    return noms.join(", ");
}

Valeurs tableEtColonnes(const TableArchive &table)
{
    QStringList colonnes;
    for (const QString &colonne : table.colonnes)
        colonnes << citer(colonne);
    return Valeurs().brut("TABLE", nomsSQL({table})).brut("COLONNES", colonnes.join(", "));
}

DisqueBase::DisqueBase(SourceRequetes &base)
{
    TZeltoQuery q = base.Open(SQL_sauvegarde::dossier_des_donnees);
    q.suivante();
    m_dossier = QFile::encodeName(q.texte(0));
}

std::optional<qint64> DisqueBase::libre() const
{
    struct statvfs disque = {};
    if (::statvfs(m_dossier, &disque) != 0)
        return {};
    return qint64(disque.f_bavail * disque.f_frsize);
}

bool DisqueBase::aLaPlace(qint64 octets) const
{
    const auto reste = libre();
    return !reste || *reste >= octets + reserve;
}

bool DisqueBase::porte(const QString &dossier) const
{
    struct stat donnees = {}, autre = {};
    return ::stat(m_dossier, &donnees) == 0 && ::stat(QFile::encodeName(dossier), &autre) == 0 &&
           donnees.st_dev == autre.st_dev;
}
