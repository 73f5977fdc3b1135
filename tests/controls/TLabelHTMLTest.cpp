#include "controls/TLabelHTML.h"
#include "controls/TZeltoBandeauMessage.h"
#include "controls/TexteHTML.h"
#include "controls/UZeltoCommun.h"
#include "pictures/TFormG.h"

#include <QAbstractButton>
#include <QApplication>
#include <QLineEdit>
#include <QSignalSpy>
#include <QTest>

class TLabelHTMLTest : public QObject
{
    Q_OBJECT

private slots:
    void lecture_data()
    {
        QTest::addColumn<QString>("html");
        QTest::addColumn<QString>("texte");
        QTest::newRow("entités") << "a &lt;b&gt; &amp; &eacute; &inconnue; & c"
                                 << QStringLiteral("a <b> & é &inconnue; & c");
        QTest::newRow("sauts") << "a\r\nb\n\rc\rd\ne<br />f<br><br>g<br /><br />"
                               << "a\nb\nc\nd\ne\nf\n\ng";
        QTest::newRow("paragraphes") << "<p>a</p><br /><p align=\"center\">b</p>c<p>d"
                                     << "a\n\nb\nc\nd";
        QTest::newRow("signes seuls") << "3 < 4 > 2 <"
                                      << "3 < 4 > 2 <";
        QTest::newRow("balises inconnues") << "<x y=\"z\">a</x><!-- b"
                                           << "a<!-- b";
        QTest::newRow("attributs collés") << "<img src=\"aide.bmp\"align=\"middle\" />a<font color=red size=>b"
                                          << "ab";
        QTest::newRow("signe dans un attribut") << "<a href=\"a>b\">c</a>d"
                                                << "cd";
        QTest::newRow("guillemet ouvert") << "a<a href=\"b>c"
                                          << "a<a href=\"b>c";
    }
    void lecture()
    {
        QFETCH(QString, html);
        TexteHTML texte;
        texte.definir(html, QFont());
        QTEST(texte.texteSimple(), "texte");
    }

    void phraseApresUnNomDeDroiteAGauche()
    {
        TexteHTML texte;
        texte.definir("<b>דוח 2026</b> : voir les <a href=\"o\">options</a>", QFont());
        const int largeur = texte.largeurNaturelle();
        texte.hauteur(largeur);
        QVERIFY(texte.liens().first().places.first().right() >= largeur - 3);
    }

    void hauteurSuitLargeur()
    {
        TLabelHTML label(QStringLiteral("Un texte <b>assez long</b> pour tenir sur plusieurs lignes."));
        label.SetAutoSize(true);
        label.show();
        label.resize(500, label.height());
        const int ligne = label.height();
        label.resize(100, label.height());
        QVERIFY(label.height() >= 3 * ligne);
        label.resize(500, label.height());
        QCOMPARE(label.height(), ligne);
        // Points, not pixels or the seven sizes of a browser.
        QVERIFY(TLabelHTML(QStringLiteral("<font size=\"12\">A</font>")).sizeHint().height() > ligne + 3);
    }

    void liens()
    {
        TLabelHTML label(QStringLiteral("abc <a href=\"aide\">lien</a> <a>sans cible</a>"));
        label.resize(label.sizeHint());
        QSignalSpy clic(&label, &TLabelHTML::OnAnchorClick);
        QStringList cibles;
        for (int x = 0; x < label.width(); x += 3)
            QTest::mouseClick(&label, Qt::LeftButton, {}, QPoint(x, 5));
        for (const auto &signal : clic)
            cibles += signal[0].toString();
        QVERIFY(clic.size() > 3 && clic.size() < label.width() / 6);
        QCOMPARE(cibles.count(QStringLiteral("aide")), cibles.size());

        TexteHTML deDroite;
        deDroite.definir("<a href=\"x\">קסדה</a>", PoliceArial(11));
        deDroite.hauteur(200);
        QVERIFY(deDroite.liens().first().places.first().width() > 10);
    }

    // One link holds bold letters, and goes over two lines.
    void liensAuClavier()
    {
        QWidget page;
        TLabelHTML sansLien(QStringLiteral("abc <a>sans cible</a>"), &page),
            label(QStringLiteral("<a href=\"un\">un <b>lien</b> bien long</a> et <a href=\"deux\">deux</a>"), &page);
        label.setGeometry(0, 30, 60, 100);
        QLineEdit champ(&page);
        page.show();
        QVERIFY(QTest::qWaitForWindowActive(&page));
        QSignalSpy clic(&label, &TLabelHTML::OnAnchorClick);
        champ.setFocus();
        for (const char *cible : {"un", "deux"}) {
            QTest::keyClick(QApplication::focusWidget(), Qt::Key_Tab);
            QVERIFY(label.hasFocus());
            QTest::keyClick(&label, Qt::Key_Return);
            QCOMPARE(clic.takeFirst()[0].toString(), cible);
        }
        QTest::keyClick(&label, Qt::Key_Tab);
        QVERIFY(champ.hasFocus());
        QTest::keyClick(&champ, Qt::Key_Backtab);
        QTest::keyClick(&label, Qt::Key_Space);
        QCOMPARE(clic.takeFirst()[0].toString(), "deux");
    }

    void imagesDuMagasinSeules()
    {
        const int image = FormG().getImageNommee(QStringLiteral("aide.bmp")).width();
        QVERIFY(image > 0);
        QCOMPARE(TLabelHTML(QStringLiteral("<img src=\"aide.bmp\">")).sizeHint().width(), image);
        QCOMPARE(TLabelHTML(QStringLiteral("<img src=\"/usr/share/pixmaps/debian-logo.png\">")).sizeHint().width(), 0);
    }

    void abrege_data()
    {
        QTest::addColumn<QString>("html");
        QTest::addColumn<int>("hauteur");
        QTest::addColumn<QString>("motif");
        const QString phrase = "casque <b>enfant</b> &amp; adulte, toutes tailles et toutes couleurs, livré demain";
        QTest::newRow("tient") << "<b>casque</b>" << 0 << "^casque$";
        QTest::newRow("une ligne") << phrase << 0 << R"(^casque enfant.{0,8}\.\.\.$)";
        QTest::newRow("de droite à gauche") << "קסדה <b>לילדים</b> ולמבוגרים, בכל המידות ובכל הצבעים, מגיעה מחר" << 0
                                            << R"(^קסדה לילדים.{0,12}\.\.\.$)";
        QTest::newRow("deux lignes") << phrase << 32 << R"(^casque enfant & adulte, t.*\.\.\.$)";
        QTest::newRow("toutes les lignes") << phrase << 200 << "demain$";
        QTest::newRow("paragraphe de trop") << "a<br>b" << 0 << R"(^a\.\.\.$)";
        QTest::newRow("ligne vide") << "<br>b" << 0 << R"(^\.\.\.$)";
    }

    void abrege()
    {
        QFETCH(QString, html);
        QFETCH(int, hauteur);
        QFETCH(QString, motif);
        TexteHTML texte;
        texte.definir(html, PoliceArial(11));
        texte.abreger({100, hauteur});
        QVERIFY2(texte.texteSimple().contains(QRegularExpression(motif)), qPrintable(texte.texteSimple()));
        QVERIFY(texte.hauteur(100) <= std::max(hauteur, 16));
    }

    void memeTexteSansMiseEnPage()
    {
        TLabelHTML label(QStringLiteral("a"));
        const int avant = label.nombreMisesEnPage();
        label.SetHTMLText(QStringLiteral("a"));
        QCOMPARE(label.nombreMisesEnPage(), avant);
    }

    void bandeau()
    {
        TZeltoBandeauMessage bandeau;
        bandeau.show();
        bandeau.SetLargeur(600);
        bandeau.SetText(QStringLiteral("Un texte assez long pour tenir sur plusieurs lignes quand la place manque."));
        QSignalSpy hauteur(&bandeau, &TZeltoBandeauMessage::onChangeHauteur),
            masque(&bandeau, &TZeltoBandeauMessage::onMasquer);
        // A screen that lays itself out again on each change.
        connect(&bandeau, &TZeltoBandeauMessage::onChangeHauteur, &bandeau, [&] { bandeau.Redimensionner(); });
        bandeau.resize(200, bandeau.height());
        QCOMPARE(hauteur.size(), 1);
        QCOMPARE(bandeau.height(), bandeau.HauteurCalculee());
        bandeau.resize(199, bandeau.height());
        QCOMPARE(hauteur.size(), 1);
        bandeau.SetPaddingRight(5);
        QCOMPARE(bandeau.PaddingRight(), 16);

        bandeau.Setmasquer(true);
        QVERIFY(masque.isEmpty());
        bandeau.Setmasquer(false);
        QTest::mouseClick(bandeau.findChild<QAbstractButton *>(), Qt::LeftButton);
        QCOMPARE(masque.size(), 1);
        QVERIFY(bandeau.masquer() && !bandeau.isVisible());
    }
};

QTEST_MAIN(TLabelHTMLTest)
#include "TLabelHTMLTest.moc"
