#include "platform/installation/TTestDossier.h"

#include "platform/Erreur.h"
#include "platform/ServeurBase.h"
#include "platform/fichiers.h"

#include <QTemporaryDir>
#include <QTest>

class TTestDossierTest : public QObject
{
    Q_OBJECT

private slots:
    void init() { m_dossier.emplace(); }
    void versions_data();
    void versions();
    void registre();
    void fichiersInstalles();
    void programmesDeLaBase();

private:
    void ecrire(const QString &nom, const QByteArray &contenu) const
    {
        const QString chemin = m_dossier->filePath(nom);
        QDir().mkpath(QFileInfo(chemin).path());
        remplacerFichier(chemin, contenu);
        QFile::setPermissions(chemin, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    }
    Installation installation() const { return Installation::lire(m_dossier->filePath("lib/korvel/")).value(); }

    std::optional<QTemporaryDir> m_dossier;
};

static QString faute(const std::function<void()> &test)
{
    try {
        test();
        return {};
    } catch (const Erreur &erreur) {
        return erreur.texte();
    }
}

void TTestDossierTest::versions_data()
{
    QTest::addColumn<QString>("exigee");
    QTest::addColumn<bool>("conforme");
    QTest::newRow("8.3.7.0") << "8.3.6" << true;
    QTest::newRow("8.2.99") << "8.3.6" << false;
    QTest::newRow("8.3.6.1") << "8.3.6.9" << true;
    QTest::newRow("7.10.3051") << "7.10.3052" << false;
    QTest::newRow("4.10") << "4.9" << true;
    QTest::newRow("15") << "15.0.0" << true;
}

void TTestDossierTest::versions()
{
    QFETCH(QString, exigee);
    QTEST(TTestDossier::VersionAuMoins(QVersionNumber::fromString(QString(QTest::currentDataTag())),
                                       QVersionNumber::fromString(exigee)),
          "conforme");
}

void TTestDossierTest::registre()
{
    ecrire("build/bin/installation.txt", "4.0.0\n");
    QVERIFY(!Installation::lire(m_dossier->filePath("build/bin")));

    ecrire("lib/korvel/Korvel4", "");
    const auto valider = [this] { TTestDossier::validerPresenceUninstallReg(installation()); };
    QVERIFY(faute(valider).contains("installation.txt"));
    ecrire("lib/korvel/installation.txt", "lib/korvel/Korvel4\n");
    QVERIFY(faute(valider).contains("installation.txt"));
    QCOMPARE(installation().fichiers, QStringList());

    ecrire("lib/korvel/installation.txt",
           "4.0.1\nlib/korvel/Korvel4\nlib/korvel/../../bin/ls\n/etc/passwd\nbin/ls\nlib/korvel/\nlib/korvel/.\n"
           "lib/korvel2/a\n\nlib/korvel/plugins/a.so\nbin/korvel\n");
    QCOMPARE(faute(valider), "");
    QCOMPARE(installation().version, "4.0.1");
    QCOMPARE(installation().prefixe, QDir(m_dossier->path()).canonicalPath() + '/');
    QCOMPARE(installation().fichiers, QStringList({"lib/korvel/Korvel4", "lib/korvel/plugins/a.so", "bin/korvel"}));
}

// A menu entry that the user took away is no damage.
void TTestDossierTest::fichiersInstalles()
{
    ecrire("lib/korvel/installation.txt", "4.0.0\nlib/korvel/KRV_POP\nshare/applications/korvel.desktop\n");
    const auto tester = [this] { TTestDossier::testDLLBinSP1(installation()); };
    QVERIFY(faute(tester).contains("lib/korvel/KRV_POP"));
    ecrire("lib/korvel/KRV_POP", "");
    QCOMPARE(faute(tester), "");
}

void TTestDossierTest::programmesDeLaBase()
{
    const QString base = m_dossier->filePath("base");
    QCOMPARE(faute([&] { TTestDossier::testPGSQLSP1(ServeurBase(base)); }), "");

    const auto tester = [&] {
        TTestDossier::testPGSQLSP1(ServeurBase(base, ServeurBase::Essai, m_dossier->filePath("pg/")));
    };
    const auto simuler = [this](const QByteArray &nom, const QByteArray &version) {
        ecrire("pg/15/bin/" + nom, "#!/bin/sh\necho '" + nom + " (PostgreSQL) " + version + "'\n");
    };
    simuler("postgres", "15.2 (Debian 15.2-1)");
    simuler("initdb", "15.2");
    QVERIFY(faute(tester).contains("pg_ctl"));
    for (const char *version : {"14.19", ""}) {
        simuler("pg_ctl", version);
        QVERIFY(faute(tester).contains("bin/pg_ctl"));
    }
    simuler("pg_ctl", "16beta1");
    QCOMPARE(faute(tester), "");

    ecrire("base/donnees/PG_VERSION", "13\n"); // whose package an upgrade of the system took away
    QVERIFY(faute(tester).startsWith("Les données ont été créées par PostgreSQL 13"));
}

QTEST_GUILESS_MAIN(TTestDossierTest)
#include "TTestDossierTest.moc"
