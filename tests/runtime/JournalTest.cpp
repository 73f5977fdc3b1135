#include "runtime/TGestionnaireLogKRVV4.h"
#include "runtime/chiffrement.h"

#include <QtTest>

#include <thread>

class JournalTest : public QObject
{
    Q_OBJECT
private slots:
    void canaux_data();
    void canaux();
    void lignesDePlusieursThreads();
    void copieDunePage();
};

static void ecrire(const QString &chemin, const QByteArray &octets)
{
    QFile fichier(chemin);
    QVERIFY(fichier.open(QIODevice::WriteOnly));
    fichier.write(octets);
}

static QStringList lignes(const QString &chemin)
{
    QFile fichier(chemin);
    if (!fichier.open(QIODevice::ReadOnly))
        return {};
    QStringList lues;
    for (const QByteArray &ligne : fichier.readAll().split('\n'))
        if (!ligne.isEmpty())
            lues.append(DechiffrerTexte(QString::fromLatin1(ligne.chopped(1)), phrase(Phrase::Journal)));
    return lues;
}

void JournalTest::canaux_data()
{
    QTest::addColumn<QByteArray>("json");
    QTest::addColumn<bool>("ouvert");
    QTest::newRow("true") << QByteArray(R"({"Korvel4": {"LOG_Basique": true}})") << true;
    QTest::newRow("text") << QByteArray(R"({"Korvel4": {"LOG_Basique": "TRUE", "LOG_FTP": 1}})") << true;
    QTest::newRow("number") << QByteArray(R"({"Korvel4": {"LOG_Basique": 1}})") << false;
    QTest::newRow("other program") << QByteArray(R"({"Korvel_back": {"LOG_Basique": true}})") << false;
    QTest::newRow("no JSON") << QByteArray("LOG_Basique=true") << false;
    QTest::newRow("no file") << QByteArray() << false;
}

void JournalTest::canaux()
{
    QFETCH(QByteArray, json);
    QFETCH(bool, ouvert);
    QTemporaryDir dossier;
    const QString ici = dossier.path() + '/';
    if (!json.isEmpty())
        ecrire(ici + "logFile.json", json);
    TGestionnaireLogKRVV4 journal("Korvel4", {"/nulle/part/", ici}, ici);
    journal.writeLog("TForm -> IN", LOG_Basique);
    journal.writeLog("never", LOG_FTP);
    journal.writeLog("never", 14);
    QCOMPARE(QFileInfo::exists(ici + "logs_Korvel4"), ouvert);
    if (!ouvert)
        return;
    const QStringList lues = lignes(ici + "logs_Korvel4/exe/Korvel4.log");
    QCOMPARE(lues.size(), 1);
    const QRegularExpression forme(R"(^\d\d-\d\d-\d\d \d\d:\d\d:\d\d\.\d{3}\(\d+\) : TForm -> IN$)");
    QVERIFY2(forme.match(lues[0]).hasMatch(), qPrintable(lues[0]));
}

void JournalTest::lignesDePlusieursThreads()
{
    QTemporaryDir dossier;
    TGestionnaireLogKRVV4 journal("Korvel4", {}, dossier.path() + '/');
    journal.canaux[LOG_Full_SQL] = true;
    std::vector<std::thread> threads;
    for (int i = 0; i < 4; ++i)
        threads.emplace_back([&] {
            for (int n = 0; n < 50; ++n)
                journal.writeLog(QString::number(n), LOG_Full_SQL);
        });
    for (std::thread &thread : threads)
        thread.join();
    QCOMPARE(lignes(journal.getFichierLog()).size(), 200);
}

void JournalTest::copieDunePage()
{
    QTemporaryDir dossier;
    TGestionnaireLogKRVV4 journal("Korvel_back", {}, dossier.path() + '/');
    const auto copier = [&] {
        journal.logRequeteSpooler({"<html>"}, "Google", 53, "a/b?" + QString("é").repeated(300), 1, 200,
                                  TGestionnaireLogKRVV4::Html, TGestionnaireLogKRVV4::Erreurs, "captcha");
        return QDir(journal.getDossierSpooler() + "error").entryList(QDir::Files);
    };
    QVERIFY(copier().isEmpty());
    journal.canaux[LOG_Err_Spooler] = true;
    const QStringList fichiers = copier();
    QCOMPARE(fichiers.size(), 1);
    QVERIFY2(fichiers[0].contains("_Google (53)_mc=a-b-é") && fichiers[0].endsWith("_error=captcha.html"),
             qPrintable(fichiers[0]));
}

QTEST_GUILESS_MAIN(JournalTest)
#include "JournalTest.moc"
