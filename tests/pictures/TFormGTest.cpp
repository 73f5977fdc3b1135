/*
 * Checks the picture store behind FormG(): that pictures are decoded once, are present, have the
 * sizes the screens count on and join without a visible step. Pictures are fetched by number, by
 * name or by collection, and the joins are tested by comparing single columns and rows of
 * neighbouring pieces. Further tests cover unknown numbers, the choice of a picture for a rank,
 * score or trend, and the drawing of stacked pieces and progress bars. The store is shared by the
 * whole run, so the test that counts decodings has to stay the first slot.
 */
#include "pictures/TFormG.h"

#include <QPainter>
#include <QTest>

#include <thread>

namespace {

// A null image has no rows and so counts as empty too, which lets rienNEstVide() catch a name
// without a picture.
bool estVide(const QImage &image)
{
    for (int y = 0; y < image.height(); ++y)
        for (int x = 0; x < image.width(); ++x)
            if (qAlpha(image.pixel(x, y)))
                return false;
    return true;
}

// Comparing two such strips also compares their height and format, so pieces of unequal height do
// not match.
QImage colonne(const QImage &image, int x)
{
    return image.copy(x, 0, 1, image.height());
}
QImage ligne(const QImage &image, int y)
{
    return image.copy(0, y, image.width(), 1);
}

} // namespace

class TFormGTest : public QObject
{
    Q_OBJECT

private slots:
    void chaqueImageEstDecodeeUneFois();
    void rienNEstVide();
    void taillesDesEcrans_data();
    void taillesDesEcrans();
    void lesMorceauxSeJoignent_data();
    void lesMorceauxSeJoignent();
    void lesCadresSeJoignent_data();
    void lesCadresSeJoignent();
    void ecranVisibleAuTravers();
    void imageInconnue();
    void positionsScoresTendances();
    void troisMorceauxVersLeBas();
    void barreDeProgression_data();
    void barreDeProgression();
};

// Runs first: the store is still untouched.
void TFormGTest::chaqueImageEstDecodeeUneFois()
{
    const QStringList noms = FormG().getNoms();
    // Four threads ask for the same names at once: pictures are decoded on demand, and threads
    // that meet on one must not decode it twice.
    std::vector<std::thread> lecteurs;
    for (int i = 0; i < 4; ++i)
        lecteurs.emplace_back([&noms] {
            for (const QString &nom : noms)
                FormG().getImageNommee(nom);
        });
    // The counter is read after the joins, when these threads can no longer add to it. They also
    // use noms by reference, so it must outlive them.
    for (std::thread &lecteur : lecteurs)
        lecteur.join();
    QCOMPARE(FormG().getNombreDecodages(), noms.size());
}

void TFormGTest::rienNEstVide()
{
    for (const QString &nom : FormG().getNoms())
        QVERIFY2(!estVide(FormG().getImageNommee(nom)), qPrintable(nom));
    for (int i = 1; i <= 481; ++i)
        QVERIFY2(!FormG().getImage(i).isNull(), qPrintable(QString::number(i)));
    for (TCollectionImages c : {PngIcones, PngCombo, PngListeLangue, PngListeNatio})
        for (int i = 0; i < FormG().getNombreImages(c); ++i)
            QVERIFY2(!FormG().getImageCollection(c, i).isNull(), qPrintable(QString("%1: %2").arg(c).arg(i)));
    // Names with an extension, made of a number or starting with idx: must be found as well.
    for (const char *nom : {"aide.bmp", "icone_htmlSel.bmp", "icone_pdfSel.bmp", "icone_attention.bmp", "301.bmp",
                            "302.bmp", "icone_groupesAdd.bmp", "icone_aideVJX.bmp", "icone_moins.png",
                            "icone_etoileFavAct.png", "icone_verrou.png", "idx:7"})
        QVERIFY2(!FormG().getImageNommee(nom).isNull(), nom);
}

// Screens take their layout from these sizes; 0 leaves a side open.
void TFormGTest::taillesDesEcrans_data()
{
    QTest::addColumn<QList<int>>("numeros");
    QTest::addColumn<int>("largeur");
    QTest::addColumn<int>("hauteur");
    // Both ends are included: suite(7, 9) gives 7, 8, 9.
    auto suite = [](int a, int b) {
        QList<int> n;
        for (; a <= b; ++a)
            n << a;
        return n;
    };
    QTest::newRow("large logos") << suite(1, 6) << 48 << 48;
    QTest::newRow("small logos") << suite(7, 13) + QList<int>{19, 20, 478, 479} << 20 << 16;
    QTest::newRow("credit 17") << QList<int>{14, 18} << 0 << 17;
    QTest::newRow("credit 14") << QList<int>{15} << 0 << 14;
    QTest::newRow("credit 15") << QList<int>{16, 17} << 0 << 15;
    QTest::newRow("profile band") << suite(21, 24) << 0 << 84;
    QTest::newRow("profile tabs") << suite(25, 30) << 0 << 25;
    QTest::newRow("project zone") << suite(31, 33) << 0 << 71;
    QTest::newRow("analysis tabs") << suite(34, 37) + QList<int>{47, 48, 49, 52, 53} << 0 << 32;
    QTest::newRow("chosen analysis tab") << suite(38, 40) << 0 << 35;
    QTest::newRow("overview") << QList<int>{45, 54} << 46 << 32;
    QTest::newRow("chosen overview") << QList<int>{46} << 44 << 35;
    QTest::newRow("close marks") << QList<int>{41, 42} << 16 << 17;
    QTest::newRow("hovered close mark") << QList<int>{50} << 18 << 19;
    QTest::newRow("fades") << QList<int>{43, 44, 51} << 30 << 22;
    QTest::newRow("filter header") << suite(55, 57) << 0 << 24;
    QTest::newRow("filter header start") << QList<int>{76} << 22 << 24;
    QTest::newRow("badges") << suite(58, 63) << 0 << 16;
    QTest::newRow("upright badges") << suite(64, 69) << 25 << 0;
    QTest::newRow("detail badges") << suite(70, 72) << 0 << 15;
    QTest::newRow("left strip") << QList<int>{73, 75} << 22 << 0;
    QTest::newRow("reduced strip") << QList<int>{77, 79} << 51 << 0;
    QTest::newRow("filter fade") << QList<int>{81} << 0 << 10;
    QTest::newRow("table headers") << suite(82, 91) << 0 << 24;
    QTest::newRow("sort marks") << QList<int>{92, 93} << 8 << 5;
    QTest::newRow("high table headers") << suite(94, 97) << 0 << 45;
    QTest::newRow("group rows and tree") << suite(98, 100) + QList<int>{109, 110} << 0 << 29;
    QTest::newRow("hover button") << suite(102, 104) << 0 << 20;
    QTest::newRow("variation") << suite(105, 107) << 0 << 23;
    QTest::newRow("analyse button") << suite(111, 116) << 0 << 20;
    // The row above fixes only the height of 111 and 114; these two also have a set width.
    QTest::newRow("analyse button, middle") << QList<int>{111, 114} << 20 << 20;
    QTest::newRow("action") << suite(117, 119) << 0 << 25;
    QTest::newRow("boxes") << suite(120, 123) << 14 << 14;
    QTest::newRow("popup bands") << suite(125, 136) << 0 << 46;
    QTest::newRow("module tabs") << suite(137, 144) << 0 << 24;
    QTest::newRow("tile heads") << suite(160, 165) << 0 << 66;
    QTest::newRow("step numbers") << suite(166, 169) << 26 << 26;
    QTest::newRow("steps") << suite(170, 177) << 0 << 36;
    QTest::newRow("summary banner") << suite(178, 181) << 0 << 78;
    QTest::newRow("popup title bars") << suite(197, 218) << 0 << 32;
    QTest::newRow("popup arrows") << QList<int>{291, 295} << 16 << 9;
    QTest::newRow("progress") << suite(297, 324) + suite(332, 338) << 0 << 35;
    QTest::newRow("small progress") << suite(325, 331) << 0 << 25;
    QTest::newRow("trends") << suite(453, 459) << 31 << 9;
    QTest::newRow("positions and scores") << suite(460, 477) << 27 << 24;
    QTest::newRow("icons") << suite(347, 356) + suite(365, 380) + suite(382, 403) + suite(405, 452) << 16 << 16;
}

void TFormGTest::taillesDesEcrans()
{
    QFETCH(QList<int>, numeros);
    QFETCH(int, largeur);
    QFETCH(int, hauteur);
    for (int numero : numeros) {
        const QImage image = FormG().getImage(numero);
        const QByteArray ou = QByteArray::number(numero);
        // One row covers several pictures, so the failure text is the number of the one at fault.
        QVERIFY2(!largeur || image.width() == largeur, ou);
        QVERIFY2(!hauteur || image.height() == hauteur, ou);
    }
}

// A stretched middle must continue both ends without a step.
void TFormGTest::lesMorceauxSeJoignent_data()
{
    QTest::addColumn<QImage>("gauche");
    QTest::addColumn<QImage>("milieu");
    QTest::addColumn<QImage>("droite");
    const TFormG &f = FormG();
    // The arguments go left, middle, right, whatever the order of the numbers, and the row is
    // named after them.
    auto numeros = [&](int g, int c, int d) {
        QTest::addRow("%d, %d, %d", g, c, d) << f.getImage(g) << f.getImage(c) << f.getImage(d);
    };
    // In these sets the middle comes first, then right, then left: 21 gives 23, 21, 22.
    for (int c : {21, 25, 28, 31, 35, 38, 47, 55, 58, 61, 70, 98, 102, 105, 111, 114, 178, 282, 285, 288})
        numeros(c + 2, c, c + 1);
    // These are numbered in reading order: 82 gives 82, 83, 84.
    for (int g : {82, 85, 88, 292})
        numeros(g, g + 1, g + 2);
    numeros(96, 94, 95);
    numeros(119, 118, 117);
    numeros(125, 128, 129);
    numeros(131, 130, 134);
    numeros(140, 137, 139);
    numeros(144, 141, 143);
    numeros(172, 174, 171);
    // Six groups of seven numbers, starting at 297 and ending with the one at 332. Each gives two
    // joins: 297 yields 301, 297, 299 and 302, 298, 300. The seventh picture of a group takes no
    // part.
    for (int c = 297; c < 339; c += 7) {
        numeros(c + 4, c, c + 2);
        numeros(c + 5, c + 1, c + 3);
    }
    // G, C and D are appended for left, middle and right: NA gives NAG, NAC and NAD.
    for (const QString nom : {"NA",   "NS",  "NGA", "NGS",  "RA",   "RS", "RP",  "RI",  "FS",  "FP", "FGA",
                              "FGS",  "FGP", "CA",  "CS",   "PA",   "PS", "BA",  "BS",  "AA",  "AS", "GBCA",
                              "GBCS", "BTA", "BTS", "CRBA", "CRBS", "IA", "CBA", "CBS", "CBI", "T"})
        QTest::addRow("%s", qPrintable(nom))
            << f.getImageNommee(nom + 'G') << f.getImageNommee(nom + 'C') << f.getImageNommee(nom + 'D');
    // Here one middle serves several ends: MNNC is tried between MNNGP and MNNDD and, since the
    // second letter of MNN is N, also between MNNGA and MNNDA.
    for (const QString nom : {"MNN", "MNS", "MNA", "MGN", "MGS", "MGA"}) {
        QTest::addRow("%s, ends", qPrintable(nom))
            << f.getImageNommee(nom + "GP") << f.getImageNommee(nom + 'C') << f.getImageNommee(nom + "DD");
        if (nom[1] == 'N') // in the large skin DA is the line between two items
            QTest::addRow("%s, inside", qPrintable(nom))
                << f.getImageNommee(nom + "GA") << f.getImageNommee(nom + 'C') << f.getImageNommee(nom + "DA");
    }
}

void TFormGTest::lesMorceauxSeJoignent()
{
    QFETCH(QImage, gauche);
    QFETCH(QImage, milieu);
    QFETCH(QImage, droite);
    // Has to come first: width() - 1 below would be -1 for a null image.
    QVERIFY(!gauche.isNull() && !milieu.isNull() && !droite.isNull());
    // A middle whose columns are all alike can be stretched to any width, and its column 0 can
    // stand for the whole of it in the two checks that follow.
    for (int x = 1; x < milieu.width(); ++x)
        QCOMPARE(colonne(milieu, x), colonne(milieu, 0));
    QCOMPARE(colonne(gauche, gauche.width() - 1), colonne(milieu, 0));
    QCOMPARE(colonne(droite, 0), colonne(milieu, 0));
}

void TFormGTest::lesCadresSeJoignent_data()
{
    QTest::addColumn<int>("b"); // the first of nine: B, BD, BG, C, D, G, H, HD, HG
    for (int b : {145, 154, 219, 228, 237, 246, 255, 264, 273})
        QTest::addRow("%d", b) << b;
}

void TFormGTest::lesCadresSeJoignent()
{
    QFETCH(int, b);
    // n is the place among the nine, counted from 0: for b = 145, image(8) is 153, the upper left
    // corner, and image(6) is 151, the upper edge.
    auto image = [b](int n) { return FormG().getImage(b + n); };
    const QImage gauche = image(5), droite = image(4), centre = image(3);
    // The edges are compared whole with a single column or row of a corner, so they must be one
    // pixel thick in the direction in which they are stretched. The centre, compared with one
    // pixel of each side, must be a single pixel.
    QCOMPARE(colonne(image(8), image(8).width() - 1), image(6));
    QCOMPARE(colonne(image(7), 0), image(6));
    QCOMPARE(colonne(image(2), image(2).width() - 1), image(0));
    QCOMPARE(colonne(image(1), 0), image(0));
    if (b != 154) { // the tile of an analysis has a head of its own colour
        QCOMPARE(ligne(image(8), image(8).height() - 1), gauche);
        QCOMPARE(ligne(image(7), image(7).height() - 1), droite);
    }
    QCOMPARE(ligne(image(2), 0), gauche);
    QCOMPARE(ligne(image(1), 0), droite);
    QCOMPARE(colonne(gauche, gauche.width() - 1), centre);
    QCOMPARE(colonne(droite, 0), centre);
}

void TFormGTest::ecranVisibleAuTravers()
{
    for (int numero : {124, 481}) {
        const int a = qAlpha(FormG().getImage(numero).pixel(0, 0));
        QVERIFY(a > 0 && a < 255);
    }
    // The fades are 30 wide, so column 29 is the last: almost clear at the left, fully opaque at
    // the right.
    for (int numero : {43, 44, 51}) { // over a caption that goes on to the left
        const QImage fondu = FormG().getImage(numero);
        QVERIFY(qAlpha(fondu.pixel(0, 10)) < 30);
        QCOMPARE(qAlpha(fondu.pixel(29, 10)), 255);
    }
    // Their end is the tab itself, which they cover from this row on.
    for (const auto [fondu, onglet, ligne] : {std::array{43, 35, 5}, std::array{51, 47, 5}, std::array{44, 38, 8}})
        for (int y = 0; y < 22; ++y)
            QCOMPARE(FormG().getImage(fondu).pixel(29, y), FormG().getImage(onglet).pixel(0, y + ligne));
    // The corner pixel has to be more clear than opaque, so that the background shows around these
    // left ends.
    for (const char *coin : {"NAG", "RAG", "TG", "CBAG"})
        QVERIFY2(qAlpha(FormG().getImageNommee(coin).pixel(0, 0)) < 128, coin);
}

void TFormGTest::imageInconnue()
{
    // Valid numbers run from 1 to 481, so 0 and 482 are the nearest unknown ones; their height is
    // 0.
    for (int numero : {-1, 0, 482})
        QCOMPARE(FormG().getHauteurImage(numero), 0);
    QVERIFY(FormG().getDrapeauNatio(79).isNull());
    QVERIFY(FormG().getDrapeauLangue(-1).isNull());
    QVERIFY(FormG().getImageNommee("/etc/motd").isNull());
    QImage toile(4, 4, QImage::Format_RGB32);
    toile.fill(Qt::red);
    QPainter p(&toile);
    // An unknown number must paint nothing, whether drawn alone, as three parts or stretched: the
    // pixel read below stays red.
    FormG().dessinerImage(0, p, 0, 0);
    FormG().dessinerImage3H(0, 482, 0, p, toile.rect());
    FormG().dessinerImageDansRect(482, p, toile.rect());
    QCOMPARE(toile.pixelColor(0, 0), QColor(Qt::red));
}

void TFormGTest::positionsScoresTendances()
{
    // The first ranks have pictures of their own, then bands follow: 4 and 10 share 463, 11 and 20
    // share 464, 30 still has 465 and 31 starts 466. Ranks of 0 or less give 0, no picture.
    const QMap<int, int> positions = {{-5, 0},   {0, 0},    {1, 460},  {3, 462},  {4, 463},  {10, 463},
                                      {11, 464}, {20, 464}, {30, 465}, {31, 466}, {500, 466}};
    for (auto it = positions.begin(); it != positions.end(); ++it)
        QCOMPARE(FormG().getImagePosition(it.key()), it.value());
    // The number falls by one for every ten points: 476 - 89 / 10 = 468 in integer division. 100
    // would reach 466, a position picture, so it shares 467 with the nineties.
    const QMap<int, int> scores = {{-1, 0},   {0, 476},  {9, 476},   {10, 475}, {89, 468},
                                   {90, 467}, {99, 467}, {100, 467}, {101, 0}};
    for (auto it = scores.begin(); it != scores.end(); ++it)
        QCOMPARE(FormG().getImageScore(it.key()), it.value());
    // A trend t from -3 to 3 gives 456 + t, so -3 is 453 and 3 is 459; beyond that there is no
    // picture.
    const QMap<int, int> tendances = {{-4, 0}, {-3, 453}, {0, 456}, {3, 459}, {4, 0}};
    for (auto it = tendances.begin(); it != tendances.end(); ++it)
        QCOMPARE(FormG().getImageTendance(it.key()), it.value());
}

void TFormGTest::troisMorceauxVersLeBas()
{
    QImage toile(30, 60, QImage::Format_ARGB32_Premultiplied);
    toile.fill(Qt::transparent);
    QPainter p(&toile);
    // With 0 as the middle the two ends meet directly, although the 60 rows of the canvas may
    // leave room between them.
    FormG().dessinerImage3V(66, 0, 64, p, toile.rect());
    const int haut = FormG().getHauteurImage(66), bas = FormG().getHauteurImage(64);
    // The last painted row is haut + bas - 1, so the lower end is not pushed to the bottom of the
    // rectangle. Column 12 is the middle of these pieces, which are 25 wide.
    QVERIFY(qAlpha(toile.pixel(12, haut + bas - 1)));
    QVERIFY(!qAlpha(toile.pixel(12, haut + bas)));
}

void TFormGTest::barreDeProgression_data()
{
    QTest::addColumn<int>("pourcentage");
    QTest::addColumn<int>("pointe"); // -1: none
    QTest::addColumn<bool>("pleineADroite");
    QTest::newRow("empty") << 3 << -1 << false;
    QTest::newRow("half") << 50 << 46 << false;
    QTest::newRow("nearly full") << 97 << 96 << false;
    QTest::newRow("full") << 100 << -1 << true;
    // Above 100 the bar must look as it does at 100: full, without a tip.
    QTest::newRow("beyond") << 150 << -1 << true;
}

void TFormGTest::barreDeProgression()
{
    QFETCH(int, pourcentage);
    QFETCH(int, pointe);
    QFETCH(bool, pleineADroite);
    const QImage barre = FormG().remplirImage(100, pourcentage, 1, Qt::white);
    QCOMPARE(barre.size(), QSize(100, 35));
    const QRgb bout = FormG().getImage(ii_interface_prog_CONC_T).pixel(0, 4);
    // Both sides are booleans, so the tip colour must be at pointe and at no other x of the range.
    // With -1 no x matches and the colour must be absent.
    for (int x = 5; x < 97; ++x)
        QCOMPARE(barre.pixel(x, 4) == bout, x == pointe);
    const int droite = pleineADroite ? ii_interface_prog_CONC_DP : ii_interface_prog_CONC_D;
    // Column 98 of the bar is held against column 2 of the right end, which puts the start of that
    // end at x = 96.
    QCOMPARE(barre.pixel(98, 4), FormG().getImage(droite).pixel(2, 4));
    // Set 1 gives a bar, while 7 names no set and gives a null image.
    QVERIFY(FormG().remplirImage(100, 50, 7, Qt::white).isNull());
}

QTEST_MAIN(TFormGTest)
#include "TFormGTest.moc"
