// Packs the statements sql/<store>/<number>_<what_it_does>.sql and the schema scripts into C++ tables, and names the
// statements for the code (SQL_<store>::<what_it_does>, or get_SQL_<store>(number)):
//
//     empaqueter SQL_FOLDER SCHEMAS_FOLDER STATEMENTS_OUT HEADERS_FOLDER SCHEMAS_OUT
//
// Statements are enciphered. Of their first line only the names of the placeholders are kept.

#include "platform/Erreur.h"
#include "runtime/chiffrement.h"

#include <QCoreApplication>
#include <QDir>
#include <QMap>
#include <QRegularExpression>

#include <cstdio>

static QString lire(const QString &chemin)
{
    QFile fichier(chemin);
    if (!fichier.open(QIODevice::ReadOnly))
        throw Erreur(chemin + ": " + fichier.errorString());
    return QString::fromUtf8(fichier.readAll());
}

// What stays the same is left alone: most of the suite includes the names.
static void ecrire(const QString &chemin, const QString &texte)
{
    if (QFile::exists(chemin) && lire(chemin) == texte)
        return;
    QFile fichier(chemin);
    if (!fichier.open(QIODevice::WriteOnly) || fichier.write(texte.toUtf8()) < 0)
        throw Erreur(chemin + ": " + fichier.errorString());
}

// The files of each folder by number.
static QMap<std::pair<QString, int>, QString> fichiers(const QString &racine, const QString &nom)
{
    const QRegularExpression forme('^' + nom + "\\.sql$");
    QMap<std::pair<QString, int>, QString> trouves;
    for (const QString &dossier : QDir(racine).entryList(QDir::Dirs | QDir::NoDotAndDotDot))
        for (const QFileInfo &fichier : QDir(racine + '/' + dossier).entryInfoList({"*.sql"}, QDir::Files)) {
            const auto numero = forme.match(fichier.fileName());
            if (!numero.hasMatch())
                throw Erreur(fichier.filePath() + ": unexpected name");
            QString &place = trouves[{dossier, numero.captured(1).toInt()}];
            if (!place.isEmpty())
                throw Erreur(fichier.filePath() + ": same number as " + place);
            place = fichier.filePath();
        }
    return trouves;
}

static QString enonces(const QString &racine)
{
    static const QRegularExpression echantillon("\\{.*?\\}"),
        emplacement("(\\w+) (?:entiers?|reel|textes?|date|booleen|octets|brut)\\b");
    QString sortie = "static const EnonceRange ENONCES[] = {\n";
    const auto trouves = fichiers(racine, "(\\d+)_\\w+");
    for (auto it = trouves.begin(); it != trouves.end(); ++it) {
        const QString texte = lire(*it), entete = texte.section('\n', 0, 0);
        if (!entete.startsWith("--"))
            throw Erreur(*it + ": first line \"-- placeholders -> columns\" expected");
        QStringList noms;
        for (const auto &m : emplacement.globalMatch(QString(entete).remove(echantillon).section("->", 0, 0)))
            noms.append(m.captured(1));
        sortie += QString("{\"%1\", %2, \"%3\", \"%4\"},\n")
                      .arg(it.key().first)
                      .arg(it.key().second)
                      .arg(noms.join(','), ChiffrerTexte(texte.section('\n', 1).trimmed(), phrase(Phrase::Magasins)));
    }
    return sortie + "};\n";
}

// A header for each store, so that a new statement is news only to those who use that store.
static void ecrireNoms(const QString &racine, const QString &dossier)
{
    QMap<QString, QString> noms;
    const auto trouves = fichiers(racine, "(\\d+)_\\w+");
    for (auto it = trouves.begin(); it != trouves.end(); ++it)
        noms[it.key().first] += QString("inline constexpr RefEnonce %3{\"%1\", %2};\n")
                                    .arg(it.key().first)
                                    .arg(it.key().second)
                                    .arg(QFileInfo(*it).completeBaseName().section('_', 1));
    QDir().mkpath(dossier);
    for (const auto &[magasin, lignes] : noms.asKeyValueRange())
        ecrire(QString("%1/SQL_%2.h").arg(dossier, magasin),
               QString("#pragma once\n#include \"querystores/magasins.h\"\n"
                       "inline Enonce get_SQL_%1(int n) { return RefEnonce{\"%1\", n}; }\n"
                       "namespace SQL_%1 {\n%2}\n")
                   .arg(magasin, lignes));
}

static QString schemas(const QString &racine)
{
    QString sortie = "static const ScriptRange SCRIPTS[] = {\n";
    const auto trouves = fichiers(racine, "(\\d+)");
    for (auto it = trouves.begin(); it != trouves.end(); ++it)
        sortie += QString("{\"%1\", %2, R\"~~(").arg(it.key().first).arg(it.key().second) + lire(*it) + ")~~\"},\n";
    return sortie + "};\n";
}

int main(int argc, char **argv)
{
    const QCoreApplication application(argc, argv);
    const QStringList arguments = application.arguments();
    try {
        ecrire(arguments.value(3), enonces(arguments.value(1)));
        ecrireNoms(arguments.value(1), arguments.value(4));
        ecrire(arguments.value(5), schemas(arguments.value(2)));
    } catch (const Erreur &erreur) {
        std::fprintf(stderr, "%s\n", erreur.what());
        return 1;
    }
}
