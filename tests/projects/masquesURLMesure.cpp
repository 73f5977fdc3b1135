#include "projects/masquesURL.h"

#include <QRegularExpression>
#include <QtTest>

class masquesURLMesure : public QObject
{
    Q_OBJECT
private slots:
    void vite();
    void sansRetour();
};

void masquesURLMesure::vite()
{
    QStringList urls;
    for (int i = 0; i < 200000; ++i)
        urls << QString("http://www.exemple.fr/rubrique-%1/produit_%2.html").arg(i % 50).arg(i);
    const auto mesurer = [&](const auto &tester) {
        qint64 duree = std::numeric_limits<qint64>::max();
        qsizetype trouves = 0;
        for (int essai = 0; essai < 3; ++essai) {
            QElapsedTimer montre;
            montre.start();
            trouves = std::count_if(urls.begin(), urls.end(), tester);
            duree = std::min(duree, montre.nsecsElapsed());
        }
        return std::pair(trouves, duree);
    };
    const QRegularExpression expression("^.*rubrique\\-7/.*9.*$");
    const auto [attendus, reference] = mesurer([&](const QString &url) { return expression.match(url).hasMatch(); });
    const auto [trouves, duree] = mesurer([](const QString &url) { return TesterMasqueURL(u"*rubrique-7/*9*", url); });
    QCOMPARE(trouves, attendus);
    QVERIFY2(duree <= reference, qPrintable(QString("%1 > %2").arg(duree).arg(reference)));
}

void masquesURLMesure::sansRetour()
{
    const auto duree = [](int taille) {
        const QString url(taille, 'a');
        qint64 meilleure = std::numeric_limits<qint64>::max();
        for (int essai = 0; essai < 20; ++essai) {
            QElapsedTimer montre;
            montre.start();
            for (int i = 0; i < 200; ++i)
                if (TesterMasqueURL(u"*a*a*a*a*b*", url))
                    return qint64(-1);
            meilleure = std::min(meilleure, montre.nsecsElapsed());
        }
        return meilleure;
    };
    duree(2000);
    const qint64 court = duree(2000), longue = duree(4000);
    QVERIFY2(longue <= 2.5 * court, qPrintable(QString("%1 > 2.5 * %2").arg(longue).arg(court)));
}

QTEST_GUILESS_MAIN(masquesURLMesure)
#include "masquesURLMesure.moc"
