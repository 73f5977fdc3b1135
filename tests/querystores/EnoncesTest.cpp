#include "querystores/schemas.h"
#include "runtime/database/remplir.h"
#include "tests/support/BaseDeTest.h"

#include <QDirIterator>
#include <QtTest>

#include <libpq-fe.h>

// Prepares every statement of the stores on real schemas, filled with sample values, and compares the
// columns it gives with those that its first line announces.
class EnoncesTest : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase();
    void cleanupTestCase();
    void prepare_data();
    void prepare();

private:
    QStringList colonnes(const QByteArray &sql);
    std::unique_ptr<BaseDeTest> m_base;
    PGconn *m_lien = nullptr;
};

void EnoncesTest::initTestCase()
{
    m_base = std::make_unique<BaseDeTest>();
    CreerSchemaProjet(*m_base, -10);
    CreerSchemaCrawl(*m_base, -10, 4);
    const ParamsConnexion &p = m_base->params();
    m_lien = PQconnectdb(QString("host=%1 port=%2 user=%3 password=%4 dbname=%5 sslmode=require")
                             .arg(p.hote)
                             .arg(p.port)
                             .arg(p.utilisateur, p.motDePasse, p.base)
                             .toUtf8());
}

void EnoncesTest::cleanupTestCase()
{
    PQfinish(m_lien);
}

void EnoncesTest::prepare_data()
{
    QTest::addColumn<QString>("chemin");
    QDirIterator fichiers(DOSSIER_SQL, {"*.sql"}, QDir::Files, QDirIterator::Subdirectories);
    while (fichiers.hasNext()) {
        const QString chemin = fichiers.next();
        QTest::newRow(chemin.section('/', -2).toUtf8()) << chemin;
    }
}

// What its header says of a placeholder, as a value. The schemas are those of project -10 and its audit 4.
static Valeurs echantillons(const QString &entete, const QString &sql)
{
    static const QRegularExpression emplacement(
        "(\\w+) (entiers?|reel|textes?|date|booleen|octets|brut)\\b(?: \\{(.*?)\\})?"),
        crawl("\"cr\\[\\*\\w+\\*\\]-\\[\\*(\\w+)\\*\\]");
    const QString audit = crawl.match(sql).captured(1);
    Valeurs valeurs;
    for (const auto &m : emplacement.globalMatch(entete)) {
        const QByteArray nom = m.captured(1).toLatin1();
        const QString type = m.captured(2), donne = m.captured(3);
        if (type == "entier")
            valeurs.entier(nom, !donne.isEmpty() ? donne.toLongLong() : nom == audit ? 4 : -10);
        else if (type == "entiers")
            valeurs.entiers(nom, {-10, 4});
        else if (type == "reel")
            valeurs.reel(nom, -1.5);
        else if (type == "texte")
            valeurs.texte(nom, donne.isEmpty() ? R"(l'été "\ :x)" : donne);
        else if (type == "textes")
            valeurs.textes(nom, donne.isEmpty() ? QStringList{R"(l'été "\)", "b"} : donne.split(", "));
        else if (type == "date")
            valeurs.date(nom, QDateTime::currentDateTime());
        else if (type == "booleen")
            valeurs.booleen(nom, true);
        else if (type == "octets")
            valeurs.octets(nom, "\x01");
        else
            valeurs.brut(nom, donne);
    }
    return valeurs;
}

QStringList EnoncesTest::colonnes(const QByteArray &sql)
{
    std::shared_ptr<PGresult> r(PQprepare(m_lien, "", sql, 0, nullptr), PQclear);
    if (QByteArray(PQresultErrorMessage(r.get())).contains("multiple commands")) {
        PQclear(PQexec(m_lien, "BEGIN"));
        r.reset(PQexec(m_lien, sql), PQclear);
        PQclear(PQexec(m_lien, "ROLLBACK"));
    } else if (PQresultStatus(r.get()) == PGRES_COMMAND_OK) {
        r.reset(PQdescribePrepared(m_lien, ""), PQclear);
    }
    if (PQresultStatus(r.get()) != PGRES_COMMAND_OK && PQresultStatus(r.get()) != PGRES_TUPLES_OK)
        throw Erreur(QString::fromUtf8(PQresultErrorMessage(r.get())) + sql);
    QStringList noms;
    for (int i = 0; i < PQnfields(r.get()); ++i)
        noms.append(QString::fromUtf8(PQfname(r.get(), i)).toLower());
    return noms;
}

void EnoncesTest::prepare()
{
    QFETCH(QString, chemin);
    QFile fichier(chemin);
    QVERIFY(fichier.open(QIODevice::ReadOnly));
    const QString texte = QString::fromUtf8(fichier.readAll()), entete = texte.section('\n', 0, 0),
                  donne = entete.section(" -> ", 1);
    Enonce enonce{QTest::currentDataTag(), 0, texte.section('\n', 1).trimmed()};
    const bool fragment = donne.startsWith("fragment");
    if (fragment) {
        const QString cadre = donne.section('{', 1).section('}', 0, -2);
        if (!cadre.isEmpty())
            enonce.sql = QString(cadre).replace("...", ' ' + enonce.sql + ' ');
    }
    const Valeurs valeurs = echantillons(entete.section(" -> ", 0, 0), enonce.sql);
    QStringList noms;
    for (const auto &[nom, valeur] : valeurs)
        noms.append(nom);
    enonce.emplacements = noms.join(',').toLatin1();
    try {
        const QByteArray sql = remplir(enonce, valeurs);
        if (fragment && !donne.contains('{'))
            return;
        const QStringList lues = colonnes(sql);
        if (!donne.isEmpty() && !fragment)
            QCOMPARE(lues, donne.toLower().split(", "));
    } catch (const Erreur &erreur) {
        QFAIL(erreur.what());
    }
}

QTEST_GUILESS_MAIN(EnoncesTest)
#include "EnoncesTest.moc"
