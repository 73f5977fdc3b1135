/*
 * Writes many scripts into PDF files and checks what comes out. toutes() sends letters of each
 * script through both the text and the chart code, and expects a PDF at the end. deDroiteAGauche()
 * has pdftotext read the file back with the place of each word, then compares the letters from
 * left to right. initMain() sets up the fonts for both.
 */
#include "UExport/PUBLIC/u_pdf/TpdfObjet.h"
#include "charts/UGraphGenerique.h"
#include "tests/UExport/outils.h"

#include <QTemporaryDir>
#include <QtTest>

// The world's writing, with two families of fonts whatever the machine has: most scripts have none.
class EcrituresTest : public QObject
{
    Q_OBJECT
public:
    // Qt Test calls this before it makes the application object, so the variable is set before any
    // font is looked up.
    static void initMain()
    {
        // Static, so that the folder with the settings and the font cache lasts until the program
        // ends.
        static const QTemporaryDir dossier;
        QFile reglages(dossier.filePath("fonts.conf"));
        if (!reglages.open(QIODevice::WriteOnly))
            qFatal("fonts.conf");
        reglages.write("<fontconfig><dir>/usr/share/fonts/truetype/liberation</dir>"
                       "<dir>/usr/share/fonts/truetype/dejavu</dir><cachedir>" +
                       dossier.path().toUtf8() + "</cachedir></fontconfig>");
        qputenv("FONTCONFIG_FILE", reglages.fileName().toUtf8());
    }

private slots:
    void toutes();
    void deDroiteAGauche_data();
    void deDroiteAGauche();
};

// A few letters of each script that Unicode knows, each with signs beside them.
static QStringList lesEcritures()
{
    QMap<QChar::Script, QString> ecritures;
    // Size counts UTF-16 units, so a script gets six letters from the basic plane but only three
    // from beyond it, where each takes two. A script without letters still gets an entry, and so a
    // text with the signs alone.
    for (char32_t code = u'A'; code <= QChar::LastValidCodePoint; ++code)
        if (QString &lettres = ecritures[QChar::script(code)]; QChar::isLetter(code) && lettres.size() < 6)
            lettres += QChar::fromUcs4(code);
    QStringList textes;
    for (const QString &lettres : std::as_const(ecritures))
        textes += lettres + " ★→🚲" + lettres;
    return textes;
}

void EcrituresTest::toutes()
{
    TpdfObjet pdf{TparseurCSS("")};
    TGraphique graphique;
    InitialiserGraphique(graphique);
    graphique.legende.visible = graphique.legende.valeurs = true;
    TSerie *const parts = CreerSeries(graphique, 1, gs_camembert, 0);
    const QStringList textes = lesEcritures();
    // Makes sure that the scan found the scripts, as an almost empty list would pass unnoticed.
    QVERIFY(textes.size() > 150);
    for (const QString &texte : textes) {
        // Once in bold and once plain, so that both weights have to cope with the script.
        pdf.EcrireTexteHTML("<b>" + texte + "</b>" + texte, "<p>");
        // The same text also names a part of the pie, all of equal size, and so goes through the
        // legend.
        parts->ajouterBarre(1, texte);
    }
    pdf.EcrireGraph(graphique, {800, 4000}, 600);
    QVERIFY(fichierPDF(pdf.Terminer(), textes.join(' ')).startsWith("%PDF"));
}

void EcrituresTest::deDroiteAGauche_data()
{
    QTest::addColumn<QString>("html");
    QTest::addColumn<QString>("ordre"); // of the words, from the left
    QTest::newRow("hebrew") << "אחת <b>שתיים</b> שלוש"
                            << "שלוש שתיים אחת";
    QTest::newRow("arabic") << "واحد <b>اثنان</b> خمسة"
                            << "خمسة اثنان واحد";
    QTest::newRow("in italics, which its font doesn't have") << "واحد <i>اثنان</i> خمسة"
                                                             << "خمسة اثنان واحد";
    // The line runs from the left because it starts with "un". The stretch from אחת to שלוש is
    // laid out from the right, so its words change places, while the digits of 34 keep their
    // order.
    QTest::newRow("mixed") << "un <b>אחת</b> שתיים 34 <i>שלוש</i> deux"
                           << "un שלוש 34 שתיים אחת deux";
}

// A reader of the file finds each letter where it stands.
void EcrituresTest::deDroiteAGauche()
{
    QFETCH(QString, html);
    QFETCH(QString, ordre);
    TpdfObjet pdf{TparseurCSS("")};
    pdf.EcrireTexteHTML(html, "<p>");
    QTemporaryFile fichier;
    QVERIFY(fichier.open());
    fichier.write(fichierPDF(pdf.Terminer(), {}));
    // Writes out what is still buffered, so pdftotext sees the whole file. The file itself stays
    // until the object goes.
    fichier.close();

    static const QRegularExpression morceau(R"re(xMin="([\d.]+)".*xMax="([\d.]+)".*>(.+)</word>)re");
    const QString places = sortieDe("pdftotext", {"-bbox", fichier.fileName(), "-"});
    // The map sorts by its key, so the words come out from left to right, whatever their order in
    // the file.
    QMap<double, std::pair<double, QString>> morceaux; // by their left edge
    for (const QRegularExpressionMatch &trouve : morceau.globalMatch(places))
        morceaux[trouve.captured(1).toDouble()] = {trouve.captured(2).toDouble(), trouve.captured(3)};
    QString lettres, attendues;
    double bord = 0;
    for (auto i = morceaux.cbegin(); i != morceaux.cend(); ++i) {
        // No word may overlap the one before by half a unit or more: after a right edge at 120, a
        // start at 119.6 passes and one at 119.4 fails.
        QVERIFY2(i.key() > bord - 0.5, qPrintable(places));
        bord = i->first;
        // Turns the joined forms of Arabic letters back into the plain letters that the expected
        // text has.
        lettres += i->second.normalized(QString::NormalizationForm_KC);
    }
    for (QString mot : ordre.split(u' ')) {
        // The comparison goes by place from the left, so a right-to-left word is turned round
        // first, while "un" and 34 stay as they are.
        if (mot.isRightToLeft())
            std::ranges::reverse(mot);
        attendues += mot;
    }
    QCOMPARE(lettres, attendues);
}

QTEST_MAIN(EcrituresTest)
#include "EcrituresTest.moc"
