#include "runtime/text/AdressesWeb.h"
#include "runtime/text/EncodagePourcentages.h"
#include "runtime/text/EntitesHTML.h"
#include "runtime/text/JeuxDeCaracteres.h"
#include "runtime/text/TexteOutils.h"

#include <QStringDecoder>
#include <QUrl>
#include <QtTest>

#include <functional>

class BibliothequeTexteMesure : public QObject
{
    Q_OBJECT
private slots:
    void tempsLineaire_data();
    void tempsLineaire();
    void comparaison_data();
    void comparaison();
};

using Routine = std::function<QString(const QString &)>;
Q_DECLARE_METATYPE(Routine)

static const QString PAGE = "http://h/a/b/page.html";

static qint64 nanosecondes()
{
    timespec t;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &t);
    return t.tv_sec * 1'000'000'000 + t.tv_nsec;
}

// The best of some runs, in nanoseconds of processor time: a long run is interrupted by other programs, a short one
// is not.
static qint64 mesurer(const std::function<void()> &travail)
{
    qint64 meilleure = std::numeric_limits<qint64>::max();
    for (int essai = 0; essai < 5; ++essai) {
        const qint64 debut = nanosecondes();
        travail();
        meilleure = std::min(meilleure, nanosecondes() - debut);
    }
    return meilleure;
}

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
        return mesurer([&] { routine(texte); });
    };
    // Quadratic work would take 64 times as long: far from what a busy machine adds. Results of some 20 MB would
    // be slower too, but only because each gets fresh memory.
    const qint64 petite = duree(60'000), grande = duree(480'000);
    QVERIFY2(grande < 24 * petite + 2'000'000, qPrintable(QString("%1 ns, %2 ns").arg(petite).arg(grande)));
}

using Travail = std::function<void()>;
Q_DECLARE_METATYPE(Travail)

// Against what the toolkit offers for the same.
void BibliothequeTexteMesure::comparaison_data()
{
    QTest::addColumn<Travail>("notre");
    QTest::addColumn<Travail>("leur");
    QTest::addColumn<double>("fois");
    for (const char *charset : {"UTF-8", "ISO-8859-1", "WINDOWS-1252", "GB2312"}) {
        const Charset lu = GetEncodingCharset(charset);
        const QByteArray page =
            ChaineVersOctets(QString("<p>Un été à la mer, œuvre n° 12</p>\n").repeated(60000), lu.pageDeCode);
        // Latin-1 is read as browsers do.
        const char *jeu = qstrcmp(charset, "ISO-8859-1") == 0 ? "WINDOWS-1252" : charset;
        QTest::newRow(charset) << Travail([=] { DecoderCharset(page, lu); })
                               << Travail([=] { QString texte = QStringDecoder(jeu)(page); }) << 1.5;
    }
    QStringList liens;
    for (int i = 0; i < 100000; ++i)
        liens += QStringList{"page%1.html", "/a/%1", "../x/%1.html?q=1", "http://h/%1"}[i % 4].arg(i);
    QTest::newRow("links") << Travail([=] {
        for (const QString &lien : liens)
            ResoudreURLRelative(lien, PAGE);
    }) << Travail([=] {
        const QUrl base(PAGE);
        for (const QString &lien : liens)
            base.resolved(QUrl(lien)).toString();
    }) << 1.0;
    QStringList mots;
    for (int i = 0; i < 1000000; ++i)
        mots += QStringList{"alors", "voyez", "referencement", "site"}[i % 4];
    QSet<QString> vides{"alors"}, verbes{"voyez"}; // as large as the real lists
    for (int i = 1; i < 659; ++i)
        (i < 127 ? vides : verbes) += QString("mot%1").arg(i);
    QTest::newRow("words") << Travail([=] {
        int n = 0;
        for (const QString &mot : mots)
            n += EstMotVide(mot) + EstFormeVerbale(mot);
        QCOMPARE(n, 500000);
    }) << Travail([=] {
        int n = 0;
        for (const QString &mot : mots)
            n += vides.contains(mot) + verbes.contains(mot);
        QCOMPARE(n, 500000);
    }) << 2.0;
}

void BibliothequeTexteMesure::comparaison()
{
    QFETCH(Travail, notre);
    QFETCH(Travail, leur);
    QFETCH(double, fois);
    const qint64 ici = mesurer(notre), la = mesurer(leur);
    qInfo("%lld us, toolkit %lld us", ici / 1000, la / 1000);
    QVERIFY(double(ici) <= fois * double(la));
}

QTEST_GUILESS_MAIN(BibliothequeTexteMesure)
#include "BibliothequeTexteMesure.moc"
