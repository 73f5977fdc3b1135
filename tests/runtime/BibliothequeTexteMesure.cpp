#include "runtime/AdressesWeb.h"
#include "runtime/EncodagePourcentages.h"
#include "runtime/EntitesHTML.h"
#include "runtime/TexteOutils.h"

#include <QtTest>

#include <functional>

class BibliothequeTexteMesure : public QObject
{
    Q_OBJECT
private slots:
    void tempsLineaire_data();
    void tempsLineaire();
};

using Routine = std::function<QString(const QString &)>;
Q_DECLARE_METATYPE(Routine)

static const QString PAGE = "http://h/a/b/page.html";

// Large pages full of what a routine replaces, or of what it looks for and never finds.
void BibliothequeTexteMesure::tempsLineaire_data()
{
    QTest::addColumn<Routine>("routine");
    QTest::addColumn<QString>("motif");
    QTest::newRow("HTML") << Routine(DecoderEntitesHTML) << "&amp;eacute;&lt;";
    QTest::newRow("numeric") << Routine(DecoderEntitesNumeriques) << "&amp;amp;&shy;&#233;";
    QTest::newRow("nested") << Routine(DecoderEntitesNumeriques) << "&shy";
    QTest::newRow("open references") << Routine(DecoderEntitesHTML) << "&#";
    QTest::newRow("encoding") << Routine(EncoderEntitesHTML) << "<é>";
    QTest::newRow("blanks") << Routine(NettoyerEspaces) << "a \t\n";
    QTest::newRow("dots") << Routine(ResoudrePoints) << "/a/../.";
    QTest::newRow("link up") << Routine([](const QString &t) { return ResoudreURLRelative(t, PAGE); }) << "../";
    QTest::newRow("percent") << Routine(DecoderCaracteresSpeciaux) << "%2525";
}

void BibliothequeTexteMesure::tempsLineaire()
{
    QFETCH(Routine, routine);
    QFETCH(QString, motif);
    const auto duree = [&](int taille) {
        const QString texte = motif.repeated(taille / motif.size());
        qint64 meilleure = std::numeric_limits<qint64>::max();
        for (int essai = 0; essai < 3; ++essai) {
            QElapsedTimer montre;
            montre.start();
            routine(texte);
            meilleure = std::min(meilleure, montre.nsecsElapsed());
        }
        return meilleure;
    };
    // Quadratic work would take 64 times as long: far from what a busy machine adds.
    const qint64 petite = duree(250'000), grande = duree(2'000'000);
    QVERIFY2(grande < 24 * petite + 2'000'000, qPrintable(QString("%1 ns, %2 ns").arg(petite).arg(grande)));
}

QTEST_GUILESS_MAIN(BibliothequeTexteMesure)
#include "BibliothequeTexteMesure.moc"
