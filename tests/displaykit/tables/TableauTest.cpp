/*
 * Fills small grids through a TGestionnaireTableau and checks what then shows: texts, colours,
 * column widths, searched rows, painted areas, group headings and help. The first tests call text,
 * date and style code alone; the later ones attach a manager to a Grille, set cells and mostly
 * read the outcome after FinRemplissage(). Sums such as 24 + 29 * 8 rest on a header 24 pixels
 * high and rows of 29, so they must follow those heights.
 */
#include "controls/FenetreBulle.h"
#include "displaykit/tables/GenresCellule.h"
#include "displaykit/tables/TGestionnaireTableau.h"
#include "displaykit/tables/ValeursTableau.h"
#include "platform/Textes.h"

#include <QLineEdit>
#include <QPaintEvent>
#include <QSignalSpy>
#include <QTest>

namespace {

// Counts what the viewport paints.
class Peintures : public QObject
{
public:
    // The grid paints in its viewport, so the filter sits there. Qt drops it when this object is
    // destroyed, which lets a test start counting at any point.
    explicit Peintures(Grille &grille) { grille.viewport()->installEventFilter(this); }
    QRegion region;
    int nombre = 0;

protected:
    bool eventFilter(QObject *, QEvent *evenement) override
    {
        if (evenement->type() == QEvent::Paint) {
            region += static_cast<QPaintEvent *>(evenement)->region();
            ++nombre;
        }
        return false;
    }
};

// Given to a manager as its zone; placer() moves nothing and only counts how often it is called.
class ZoneComptee : public TGestionnairePositionnementZoneGenerique
{
public:
    void placer() override { ++nombre; }
    int nombre = 0;
};

void montrer(Grille &grille, int largeur = 500, int hauteur = 300)
{
    grille.resize(largeur, hauteur);
    grille.show();
    QVERIFY(QTest::qWaitForWindowExposed(&grille));
    QCoreApplication::processEvents();
}

} // namespace

class TableauTest : public QObject
{
    Q_OBJECT

private slots:
    void variations_data()
    {
        // The rows stand on both sides of the limits: 5000 is still printed as a gain, 5001
        // already reads Nouv.
        QTest::addColumn<int>("variation");
        QTest::addColumn<QString>("texte");
        QTest::addColumn<QColor>("couleur");
        QTest::newRow("last gain") << 5000 << "+5000" << couleurHausse;
        QTest::newRow("new") << 5001 << "Nouv." << couleurNouveau;
        QTest::newRow("equal") << 0 << "=" << couleurEgal;
        QTest::newRow("last loss") << -5000 << "-5000" << couleurBaisse;
        QTest::newRow("lost") << -5001 << "Disp." << couleurDisparu;
    }
    void variations()
    {
        QFETCH(int, variation);
        QTEST(GetTexteVariation(variation).texte, "texte");
        QTEST(GetTexteVariation(variation).couleur, "couleur");
    }

    void variationsReelles()
    {
        QCOMPARE(GetTexteVariationReelle("1.5").texte, "+1.5");
        QCOMPARE(GetTexteVariationReelleInverse("1.5").couleur, couleurBaisse);
        QCOMPARE(GetTexteVariationReelle("0,0").texte, "0,0"); // a decimal comma isn't read
        QCOMPARE(GetTexteVariationReelle("0,0").couleur, couleurNeutre);
    }

    void datesEnNombres()
    {
        // Six decimals lose a little of each minute. Minute 1 becomes 46382.000694, which is 59.96
        // seconds after midnight, yet 00:01:00 is expected: the conversion has to round, since
        // cutting off would give 00:00:59.
        for (int minute = 0; minute < 24 * 60; ++minute) {
            const QString texte = QString::number(46382 + minute / 1440.0, 'f', 6);
            const QTime heure = QTime(0, 0).addSecs(minute * 60);
            QCOMPARE(dateDepuisNombre(texte.toDouble()), QDateTime(QDate(2026, 12, 26), heure));
        }
        // Day 0 is 30 December 1899, so a quarter of a day before it is 18:00 on the 29th.
        QCOMPARE(dateDepuisNombre(-0.25), QDateTime(QDate(1899, 12, 29), QTime(18, 0)));
        QVERIFY(!dateDepuisNombre(1e300).isValid());
    }

    void suffixes()
    {
        QCOMPARE(GetSuffixeOrdinal(1), "er");
        QCOMPARE(GetSuffixeOrdinal(21), "e");
        choisirLangue("en-GB");
        QStringList anglais;
        for (int rang : {1, 3, 10, 11, 12, 13, 21, 22, 101, 112})
            anglais << QString::number(rang) + GetSuffixeOrdinal(rang);
        // The language outlives this test, so French comes back before the comparison: a failing
        // QCOMPARE leaves the function at once and would keep English for the tests that follow.
        choisirLangue("fr-FR");
        QCOMPARE(anglais.join(' '), "1st 3rd 10th 11th 12th 13th 21st 22nd 101st 112th");
    }

    // The order of the letters doesn't count: grey wins over all, red over blue.
    void codes()
    {
        StyleTexte style;
        style.appliquerCodes("AVRB");
        QCOMPARE(style.couleur, QColor(99, 99, 99));
        style = {};
        style.appliquerCodes("RGB");
        QCOMPARE(style.couleur, QColor(219, 0, 0));
        QVERIFY(style.gras && !style.souligne);
    }

    // A long text is cut before its end, where that says how many it stands for.
    void finDuTexte()
    {
        Grille grille;
        TGestionnaireTableau tableau(nullptr, &grille, 0, false);
        tableau.AjouterColonneLargeurFixe(0, 120);
        grille.setTaille(1, 2);
        const auto dessin = [&](const QString &fin) {
            // fin is captured by copy, because the grid calls this function later and the string
            // behind the reference ends with the statement that called dessin.
            grille.setCellule([=](int, int) {
                Cellule cellule = CustomCellDraw(QString("un texte ").repeated(20) + fin, CelluleTexteCourt);
                cellule.second = fin;
                return cellule;
            });
            tableau.FinRemplissage();
            return grille.grab().toImage();
        };
        // The text runs to 180 characters in a column of 120 pixels, so images that differ by the
        // last figure alone prove that the end is drawn. The second check rules out that two
        // drawings differ anyway.
        QVERIFY(dessin("(3)") != dessin("(4)"));
        QVERIFY(dessin("(3)") == dessin("(3)"));
    }

    // What isn't a number, or is too long for one, leaves number cells empty.
    void genresSansValeur()
    {
        Grille grille;
        grille.setTaille(1, 2);
        TGestionnaireTableau tableau(nullptr, &grille, 0, false);
        for (int genre : {3, 4, 6, 14, 24, 25, 29}) {
            // Twenty nines exceed a 64-bit integer. The empty row 0 alone gives a width of 12, so
            // a wider result would mean that row 1 shows something.
            for (const char *texte : {"abc", "", "99999999999999999999", "-"}) {
                grille.setCellule([=](int, int l) { return CustomCellDraw(l ? texte : "", genre); });
                QCOMPARE(grille.largeurContenu(0), 12); // of the empty header
            }
        }
    }

    void largeurs()
    {
        Grille grille;
        TGestionnaireTableau tableau(nullptr, &grille, 0, false);
        grille.resize(300, 200);
        grille.setTaille(3, 2);
        grille.setTexte(0, 1, "court");
        tableau.AjouterColonneLargeurFixe(1, 120);
        tableau.SetColonneExtensible(2);
        tableau.FinRemplissage();
        const int contenu = grille.largeurColonne(0);
        QCOMPARE(grille.largeurColonne(1), 120);
        QCOMPARE(grille.largeurColonne(2), 300 - 120 - contenu);

        grille.setTexte(0, 1, "un texte beaucoup plus long");
        tableau.FinRemplissage();
        QVERIFY(grille.largeurColonne(0) > contenu + 50);
        grille.setTexte(0, 1, "court");
        tableau.FinRemplissage();
        QCOMPARE(grille.largeurColonne(0), contenu);

        // The stretch column accepts no less than 50 pixels: with 49 left it keeps its former
        // width, with 50 it takes exactly that.
        const int avant = grille.largeurColonne(2);
        grille.resize(120 + contenu + 49, 200); // too little for the stretch column
        QCoreApplication::processEvents();
        tableau.AjusterColonneExtensible();
        QCOMPARE(grille.largeurColonne(2), avant);
        grille.resize(120 + contenu + 50, 200);
        tableau.AjusterColonneExtensible();
        QCOMPARE(grille.largeurColonne(2), 50);
    }

    void colonnesEgales()
    {
        Grille grille;
        TGestionnaireTableau tableau(nullptr, &grille, 5, false);
        grille.resize(100, 200);
        grille.setTaille(3, 2);
        tableau.FinRemplissage();
        // 100 doesn't divide by 3. These widths put the column edges at 33, 67 and 100, so no
        // pixel is left over.
        QCOMPARE(QList<int>({grille.largeurColonne(0), grille.largeurColonne(1), grille.largeurColonne(2)}),
                 QList<int>({33, 34, 33}));
    }

    void recherche()
    {
        Grille grille;
        ZoneComptee zone;
        TGestionnaireTableau tableau(&zone, &grille, 0, true);
        tableau.ActiverRecherche(0);
        tableau.SetColonneExtensible(0);
        grille.setTaille(2, 5);
        const QStringList textes{"Mot", "sac rouge", "ROUGE et sac", "sac", "rouge"};
        for (int l = 0; l < 5; ++l)
            grille.setTexte(0, l, textes[l]);
        tableau.FinRemplissage();
        montrer(grille);
        auto *champ = grille.findChild<QLineEdit *>();
        QVERIFY(champ && champ->isVisible());
        grille.trier(0);
        QCoreApplication::processEvents();
        const QRect entete = grille.rectangleCellule(0, 0);
        QCOMPARE(champ->geometry().right(), entete.right() - 12 - 6); // the sort arrow stays free
        zone.nombre = 0;
        QTest::keyClicks(champ, "sac rouge");
        // Just after the nine keys nothing is filtered yet, since the search runs later. It then
        // keeps rows with both words, in any order and case: sac rouge and ROUGE et sac stay, sac
        // and rouge alone go.
        QCOMPARE(grille.nombreAffichees(), 4);
        QTRY_COMPARE(grille.nombreAffichees(), 2);
        QCOMPARE(zone.nombre, 1); // one search for all keys

        // A new filling keeps the search.
        tableau.DebutRemplissage();
        // DebutRemplissage() shows all rows again, and FinRemplissage() applies the search at
        // once. The changed text makes one more row match, hence 3 instead of 2.
        QCOMPARE(grille.nombreAffichees(), 4);
        grille.setTexte(0, 3, "sac rouge encore");
        tableau.FinRemplissage();
        QCOMPARE(grille.nombreAffichees(), 3);
        champ->clear();
        QTRY_COMPARE(grille.nombreAffichees(), 4);

        // A host that shows coded is found by a part of its code.
        grille.setTexte(0, 1, "http://xn--80ak6aa92e.fr/");
        QTest::keyClicks(champ, "xn--80ak6aa92e");
        QTRY_COMPARE(grille.nombreAffichees(), 1);
    }

    // Painting asks for shown cells only, and the mouse repaints only what changes.
    void peintures()
    {
        Grille grille;
        TGestionnaireTableau tableau(nullptr, &grille, 0, false);
        grille.setTaille(4, 1000);
        int demandes = 0;
        grille.setCellule([&](int c, int l) {
            ++demandes;
            return CustomCellDraw(grille.texte(c, l), 1);
        });
        tableau.SetColonnesMarquees(0, 3);
        tableau.FinRemplissage();
        // The header and eight rows fit, so painting may ask for 4 * 9 = 36 cells at most, out of
        // 4000.
        montrer(grille, 500, 24 + 29 * 8);
        demandes = 0;
        grille.repaint();
        grille.viewport()->repaint();
        QVERIFY2(demandes > 0 && demandes <= 4 * 9, qPrintable(QString::number(demandes)));

        const QPoint depart = grille.rectangleCellule(1, 3).center();
        QTest::mouseMove(grille.viewport(), depart);
        QCoreApplication::processEvents();
        // Installed once the mouse is in row 3, so what is painted on entering isn't counted.
        Peintures peintures(grille);
        QTest::mouseMove(grille.viewport(), depart + QPoint(1, 2));
        QCoreApplication::processEvents();
        QCOMPARE(peintures.nombre, 0);
        QTest::mouseMove(grille.viewport(), depart + QPoint(1, 29));
        QCoreApplication::processEvents();
        // One row down repaints the row left and the row entered, over the full width. Row 3
        // starts at 24 + 2 * 29 = 82, and both together are 58 pixels high.
        QCOMPARE(peintures.region.boundingRect(), QRect(0, 24 + 2 * 29, grille.viewport()->width(), 2 * 29));
    }

    void titresDeGroupe()
    {
        Grille grille;
        TGestionnaireTableau tableau(nullptr, &grille, 0, false);
        tableau.SetColonneNiveau(1);
        constexpr int groupes = 4, lignes = 10;
        // Row 0 is the header, row 1 names the group in view and the last row names the next one.
        // Between them each group takes a heading, marked by a level in column 1, and ten lines,
        // so the headings stand in rows 2, 13, 24 and 35 of 47.
        grille.setTaille(2, 2 + groupes * (lignes + 1) + 1);
        grille.setLignesFixes(2);
        for (int g = 0, l = 2; g < groupes; ++g) {
            grille.setTexte(0, l, QStringLiteral("groupe %1").arg(g));
            grille.setTexte(1, l++, "0");
            for (int i = 0; i < lignes; ++i)
                grille.setTexte(0, l++, QString::number(i));
        }
        tableau.FinRemplissage();
        montrer(grille, 300, 24 + 29 * 7);
        const int pied = grille.nombreLignes() - 1;
        QCOMPARE(grille.texte(0, 1), "groupe 0");
        QCOMPARE(grille.texte(0, pied), "groupe 1");
        QCOMPARE(grille.premiereLigne(), 3); // the first heading doesn't stand twice

        grille.setPremiereLigne(2 + 11 + 4);
        QCOMPARE(grille.texte(0, 1), "groupe 1");
        QCOMPARE(grille.texte(0, pied), "groupe 2");
        // A click on the last row brings the heading it names, row 24, into view, and the row then
        // names the group after that. A click on row 1 goes back to the heading of its own group,
        // row 13.
        QTest::mouseClick(grille.viewport(), Qt::LeftButton, {}, grille.rectangleCellule(0, pied).center());
        QVERIFY(grille.rectangleCellule(0, 2 + 2 * 11).isValid()); // its heading is in view
        QCOMPARE(grille.texte(0, pied), "groupe 3");
        QTest::mouseClick(grille.viewport(), Qt::LeftButton, {}, grille.rectangleCellule(0, 1).center());
        QCOMPARE(grille.premiereLigne(), 2 + 11);

        grille.setPremiereLigne(pied - 1);
        QVERIFY(grille.rectangleCellule(0, pied).isEmpty()); // nothing follows the last group
    }

    void tablesLiees()
    {
        Grille a, b;
        TGestionnaireTableau premiere(nullptr, &a, 0, false), deuxieme(nullptr, &b, 0, false);
        for (Grille *grille : {&a, &b}) {
            grille->setTaille(1, 3);
            grille->setTexte(0, 1, "mot");
            grille->setTexte(0, 2, "autre");
            grille->setLargeurColonne(0, 200);
        }
        premiere.SetColonneComparee(0, &deuxieme, true);
        montrer(a);
        montrer(b);
        const auto couleur = [](Grille &grille, int ligne) {
            // Reads 60 pixels right of the middle of a column 200 wide, past the short words, so
            // that the pixel is background and not a letter.
            return grille.grab().toImage().pixelColor(grille.rectangleCellule(0, ligne).center() + QPoint(60, 0));
        };
        const QColor jaune(255, 252, 210);
        premiere.GridMouseMove(20, 24 + 10);
        QCOMPARE(couleur(b, 1), jaune);
        QCOMPARE(couleur(b, 2), QColor(Qt::white));
        premiere.GridMouseLeave();
        QCOMPARE(couleur(a, 1), QColor(Qt::white));
        QCOMPARE(couleur(b, 1), QColor(Qt::white));
    }

    void boutonDansUneCellule()
    {
        Grille grille;
        TGestionnaireTableau tableau(nullptr, &grille, 0, false);
        grille.setTaille(1, 3);
        grille.setTexte(0, 1, "http://exemple.fr");
        grille.setCellule([&](int c, int l) { return CustomCellDraw(grille.texte(c, l), l ? 11 : 1); });
        tableau.SetLienIcone(0);
        tableau.FinRemplissage();
        montrer(grille);
        tableau.GridMouseMove(20, 24 + 10);
        QVERIFY(tableau.GetSurLienIcone());
        tableau.GridMouseMove(grille.largeurColonne(0) - 10, 24 + 10);
        QVERIFY(!tableau.GetSurLienIcone());
    }

    void aideAuClavier()
    {
        QWidget ecran;
        // Declared after its parent so that it is destroyed first; otherwise ecran would delete an
        // object that lives on the stack.
        Grille grille(&ecran);
        TGestionnaireTableau tableau(nullptr, &grille, 0, true);
        grille.setTaille(2, 2);
        tableau.AjouterMessageAide(0, 0, "Liens");
        tableau.AjouterMessageAide(1, 0, "Ancres");
        ecran.show();
        const auto aide = [] {
            for (QWidget *fenetre : QApplication::topLevelWidgets())
                if (auto *bulle = qobject_cast<FenetreBulle *>(fenetre); bulle && bulle->isVisible())
                    return bulle->texte();
            return QString();
        };
        grille.setFocus(Qt::TabFocusReason);
        for (const auto &[fleche, texte] :
             {std::pair(Qt::Key_Up, "Liens"), {Qt::Key_Right, "Ancres"}, {Qt::Key_Down, ""}}) {
            // An arrow closes the bubble and moves the current cell, F1 opens the help of the cell
            // reached. Up and Right stay in the header, where both columns have help; Down leaves
            // it for a row without any.
            QTest::keyClick(&grille, fleche);
            QTRY_COMPARE(aide(), "");
            QTest::keyClick(&grille, Qt::Key_F1);
            QCOMPARE(aide(), texte);
        }
    }
};

QTEST_MAIN(TableauTest)
#include "TableauTest.moc"
