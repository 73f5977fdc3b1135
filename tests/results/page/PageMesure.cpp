#include "results/page/tableauContenu.h"

#include <QDirIterator>
#include <QElapsedTimer>
#include <QProcess>
#include <QStandardPaths>
#include <QTest>

#include <malloc.h>

#include <atomic>
#include <thread>

static constexpr int MO = 1 << 20;

// In milliseconds.
static double meilleure(const std::function<void()> &travail)
{
    double duree = std::numeric_limits<double>::max();
    for (int essai = 0; essai < 3; ++essai) {
        QElapsedTimer montre;
        montre.start();
        travail();
        duree = std::min(duree, double(montre.nsecsElapsed()) / 1e6);
    }
    return duree;
}

static double analyse(const QByteArray &page)
{
    return meilleure([&] { Tan::analyser(page, "text/html"); });
}

// "#" stands for a word that comes only once.
static QByteArray fabriquer(QByteArray page, const QByteArray &motif, int taille)
{
    for (int i = 0; page.size() < taille; ++i)
        page += QByteArray(motif).replace('#', QByteArray::number(i + 2'000'000, 36));
    return page;
}

class PageMesure : public QObject
{
    Q_OBJECT

    QStringList m_fichiers;

    void lireLaDocumentation(int fils) const
    {
        std::atomic_int suivant = 0;
        std::vector<std::jthread> equipe;
        while (std::ssize(equipe) < fils)
            equipe.emplace_back([&] {
                for (int i; (i = suivant++) < m_fichiers.size();)
                    if (QFile fichier(m_fichiers[i]); fichier.open(QIODevice::ReadOnly))
                        Tan::analyser(fichier.readAll(), "text/html");
            });
    }

private slots:
    void initTestCase()
    {
        // Else small pages reuse their memory while large ones get it from the kernel each time, and that is timed.
        mallopt(M_MMAP_MAX, 0);
        mallopt(M_TRIM_THRESHOLD, 1 << 30);
        for (QDirIterator i("/usr/share/doc/python3.11/html", {"*.html"}, QDir::Files, QDirIterator::Subdirectories);
             i.hasNext();)
            m_fichiers += i.next();
    }

    void pagesReelles()
    {
        if (m_fichiers.isEmpty() || QStandardPaths::findExecutable("xmllint").isEmpty())
            QSKIP("needs python3.11-doc and libxml2-utils");
        const double xmllint = meilleure([this] {
            QProcess processus;
            processus.setStandardErrorFile(QProcess::nullDevice());
            processus.start("xmllint", QStringList{"--html", "--noout"} + m_fichiers);
            processus.waitForFinished(-1);
        });
        const double un = meilleure([this] { lireLaDocumentation(1); });
        const double quatre = meilleure([this] { lireLaDocumentation(4); });
        qInfo("%lld pages: %.0f ms, %.2f times xmllint; four threads %.2f times one", qint64(m_fichiers.size()), un,
              un / xmllint, quatre / un);
        QVERIFY(un <= 1.5 * xmllint);
        QVERIFY(quatre <= 0.4 * un);
    }

    void croissance_data()
    {
        QTest::addColumn<QByteArray>("debut");
        QTest::addColumn<QByteArray>("motif");
        const char *const cas[][3] = {{"one line", "", "un vélo rouge "},
                                      {"different words", "", "# "},
                                      {"endless heading", "<h1>", "vélo <div>"},
                                      {"endless link", "<a href=x>", "vélo <div>"},
                                      {"links to one address", "", "<a href=/catalogue/velos/ville>un vélo rouge</a>"},
                                      {"<", "", "<"},
                                      {"&", "", "&"},
                                      {"quotes", "", "\"'"},
                                      {"quotes in a tag", "<p ", "\"' "}};
        for (const auto &c : cas)
            QTest::newRow(c[0]) << QByteArray(c[1]) << QByteArray(c[2]);
    }
    void croissance()
    {
        QFETCH(QByteArray, debut);
        QFETCH(QByteArray, motif);
        const double petite = analyse(fabriquer(debut, motif, MO)), grande = analyse(fabriquer(debut, motif, 8 * MO));
        qInfo("8 MB: %.0f ms, %.1f times 1 MB", grande, grande / petite);
        QVERIFY(grande <= 12 * petite);
    }

    void tableauDesMots()
    {
        if (m_fichiers.isEmpty())
            QSKIP("needs python3.11-doc");
        QByteArray octets;
        for (const QString &nom : std::as_const(m_fichiers))
            if (QFile fichier(nom); octets.size() < MO && nom.contains("/howto/") && fichier.open(QIODevice::ReadOnly))
                octets += fichier.readAll();
        const Tan page = Tan::analyser(octets, "text/html");
        const Corpus corpus;
        const double rapport = meilleure([&] { tableauContenu(page, ZonePage::Toutes, &corpus); }) / analyse(octets);
        qInfo("word table: %.1f times the analysis", rapport);
        QVERIFY(rapport <= 10);
    }
};

QTEST_GUILESS_MAIN(PageMesure)
#include "PageMesure.moc"
