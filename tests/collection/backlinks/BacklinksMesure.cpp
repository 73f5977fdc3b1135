#include "tests/collection/backlinks/BancLiens.h"

class BacklinksMesure : public QObject
{
    Q_OBJECT
private slots:
    void memoire(); // first, while the process is small
    void contreCurl();

private:
    BaseDeTest m_base;
};

static qint64 memoireResidente()
{
    QFile etat("/proc/self/statm");
    return etat.open(QIODevice::ReadOnly) ? etat.readAll().split(' ').value(1).toLongLong() : 0;
}

// The pages stand in the report before, so that no source's answer weighs on the figure.
void BacklinksMesure::memoire()
{
    QList<qint64> pics;
    for (const int pages : {2000, 50'000}) {
        BancLiens banc(m_base);
        banc.monde.ajouter("/p", [](const Demande &) {
            return Reponse{.type = "text/html", .corps = "<a href='https://marche-essai.fr/'>ici</a>"};
        });
        QCOMPARE(banc.executer(), "F");
        banc.saisirCles("", "");
        banc.lignes(
            QString(
                "WITH A AS (DELETE FROM #res_notoanapd), P AS (INSERT INTO #src_urldet (id, url) SELECT 1000000 + n, "
                "'http://h' || mod(n, 100) || "
                "'.localhost:%1/p' || n FROM generate_series(1, %2) n RETURNING id), "
                "L AS (INSERT INTO #res_notoanapd (idr, idp, ids, idancreunik) "
                "SELECT $, id, mod(id, 100), id FROM P) SELECT 1")
                .arg(QUrl(banc.monde.adresse()).port())
                .arg(pages));
        qint64 pic = 0;
        QTimer releve;
        connect(&releve, &QTimer::timeout, this, [&] { pic = std::max(pic, memoireResidente()); });
        releve.start(20);
        QElapsedTimer horloge;
        horloge.start();
        QCOMPARE(banc.executer(), "F");
        QCOMPARE(banc.nombre("#res_notoanapd WHERE idr = $"), pages);
        qInfo("%d pages: %lld ms, %lld pages of memory", pages, horloge.elapsed(), pic);
        pics += pic;
    }
    QVERIFY(pics[1] <= 1.5 * double(pics[0]));
}

void BacklinksMesure::contreCurl()
{
    if (QStandardPaths::findExecutable("curl").isEmpty())
        QSKIP("needs curl");
    BancLiens banc(m_base);
    banc.monde.regles.liantes = 2000;
    banc.monde.regles.lenteur = 50;
    QTemporaryFile liste;
    QVERIFY(liste.open());
    const QStringList lignes = banc.lire("/liens/attendu").filter("/plus/");
    for (const QString &ligne : lignes)
        liste.write("url = " + ligne.section('\t', 0, 0).toUtf8() + "\noutput = /dev/null\n");
    liste.flush();

    QElapsedTimer horloge;
    horloge.start();
    int code = -1;
    aCote([&] {
        code = QProcess::execute("curl", {"-sf", "--no-progress-meter", "--noproxy", "*", "--parallel",
                                          "--parallel-max", "20", "-K", liste.fileName()});
    });
    const qint64 etalon = horloge.restart();
    QCOMPARE(code, 0);
    QCOMPARE(banc.executer(), "F");
    const qint64 duree = horloge.elapsed();
    qInfo("curl %lld ms, backlinks %lld ms", etalon, duree);
    QCOMPARE(banc.liens(), banc.lire("/liens/attendu"));
    QVERIFY(duree <= 2 * etalon);
}

QTEST_GUILESS_MAIN(BacklinksMesure)
#include "BacklinksMesure.moc"
