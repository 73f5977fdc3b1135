#include "platform/pannes.h"
#include "platform/Erreur.h"
#include "platform/dossiers.h"

#include <QProcess>
#include <QTest>
#include <QThread>

#include <csignal>
#include <future>

[[gnu::noinline]] static int deborder(int n)
{
    volatile char place[4096] = {char(n)};
    return n < 0 ? 0 : deborder(n + 1) + place[n % 4096];
}

[[gnu::noinline]] static void ecrireNullePart()
{
    *static_cast<volatile int *>(nullptr) = 1;
}

[[gnu::noinline]] static void lever()
{
    throw Erreur("panne");
}

static int tomber(const QByteArray &cas)
{
    noterPannes();
    if (cas == "adresse")
        ecrireNullePart();
    if (cas == "recursion")
        return deborder(0);
    if (cas == "fil") {
        std::unique_ptr<QThread> fil(QThread::create([] {
            reserverPile();
            deborder(0);
        }));
        fil->start();
        fil->wait();
    }
    if (cas == "exception")
        lever();
    return 0;
}

class PannesTest : public QObject
{
    Q_OBJECT

    // As the README tells to do it.
    static QByteArray fonctions(const QString &adresses)
    {
        QProcess outil;
        outil.start("addr2line", QStringList{"-Cfe", QCoreApplication::applicationFilePath()} + adresses.split(' '));
        outil.waitForFinished();
        return outil.readAll();
    }

private slots:
    void plantage_data()
    {
        QTest::addColumn<int>("signal");
        QTest::addColumn<QByteArray>("fonction");
        QTest::newRow("adresse") << SIGSEGV << QByteArray("ecrireNullePart");
        QTest::newRow("recursion") << SIGSEGV << QByteArray("deborder");
        QTest::newRow("fil") << SIGSEGV << QByteArray("deborder");
        QTest::newRow("exception") << SIGABRT << QByteArray("lever");
    }
    void plantage()
    {
#ifdef __SANITIZE_ADDRESS__
        QSKIP("its checks tell of a crash themselves");
#endif
        QFETCH(int, signal);
        QFETCH(QByteArray, fonction);
        QFile::remove(fichierPannes());
        QProcess programme;
        programme.start(QCoreApplication::applicationFilePath(), {QString("tomber"), QTest::currentDataTag()});
        QVERIFY(programme.waitForFinished());
        QCOMPARE(programme.exitStatus(), QProcess::CrashExit);
        QCOMPARE(programme.exitCode(), signal);

        QFile fichier(fichierPannes());
        QVERIFY(fichier.open(QIODevice::ReadOnly));
        const QString ligne = QString::fromUtf8(fichier.readAll());
        QVERIFY2(ligne.contains(QString("UTC platform_PannesTest 4.0.0 signal %1 : ").arg(signal)), qPrintable(ligne));
        QCOMPARE(ligne.count('\n'), 1);
        const QByteArray noms = fonctions(ligne.section(" : ", 1).trimmed());
        QVERIFY2(noms.contains(fonction), noms);
    }

    void lieuDUneException()
    {
#ifdef __SANITIZE_ADDRESS__
        QSKIP("its own call stands before the one that throws");
#endif
        struct Menage
        {
            ~Menage()
            {
                try {
                    throw Erreur("autre");
                } catch (const Erreur &) {
                }
            }
        };
        try {
            const Menage menage;
            lever();
        } catch (const std::exception &e) {
            QVERIFY(fonctions(lieuDe(e).section(' ', 1)).startsWith("lever"));
        }
        try {
            QVERIFY(std::string().at(1)); // thrown by the library
        } catch (const std::exception &e) {
            QVERIFY(fonctions(lieuDe(e).section(' ', 1)).contains("lieuDUneException"));
        }
        try {
            std::async(std::launch::async, lever).get();
        } catch (const std::exception &e) {
            QVERIFY(fonctions(lieuDe(e).section(' ', 1)).startsWith("lever"));
        }
    }
};

int main(int argc, char **argv)
{
    QCoreApplication application(argc, argv);
    if (argc == 3 && argv[1] == QByteArray("tomber"))
        return tomber(argv[2]);
    PannesTest test;
    return QTest::qExec(&test, argc, argv);
}
#include "PannesTest.moc"
