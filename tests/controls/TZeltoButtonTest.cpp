#include "controls/TZeltoButton.h"

#include <QApplication>
#include <QDialog>
#include <QLineEdit>
#include <QMouseEvent>
#include <QSignalSpy>
#include <QTest>
#include <QVBoxLayout>

class TZeltoButtonTest : public QObject
{
    Q_OBJECT

private slots:
    void hauteurDesStyles()
    {
        const int hauteurs[] = {24, 36, 27, 25, 32, 17, 20, 0, 32, 25, 31, 27, 25, 16, 15};
        for (int type = 0; type <= ztb_btVJX; ++type) {
            TZeltoButton b(QStringLiteral("Ok"), TZeltoTypeButton(type));
            b.resize(80, 50);
            QCOMPARE(b.height(), type == ztb_image ? 50 : hauteurs[type]);
        }
    }

    // The fill rises from below: the state's skin under the disabled one.
    void remplissage()
    {
        TZeltoButton b(QString(), ztb_fonduGrand);
        b.resize(60, 32);
        const QRgb plein = b.grab().toImage().pixel(30, 12);
        b.SetProgressionShow(true);
        const QRgb vide = b.grab().toImage().pixel(30, 12);
        QVERIFY(plein != vide);
        b.SetProgression(40); // 12 rows of the 29 under the margin
        const QImage image = b.grab().toImage();
        QCOMPARE(image.pixel(30, 19), vide);
        QCOMPARE(image.pixel(30, 20), plein);
        b.SetProgression(250);
        QCOMPARE(b.Progression(), 100);
        QCOMPARE(b.grab().toImage().pixel(30, 1), plein);
        b.SetProgression(40);
        b.setEnabled(false);
        QCOMPARE(b.grab().toImage().pixel(30, 24), vide);
    }

    void tailleAutomatique()
    {
        TZeltoButton b(QStringLiteral("Ok"), ztb_normale);
        b.SetAutoSize(true);
        const int largeur = b.width();
        QCOMPARE(largeur, b.GetAutoSizeTaille());
        b.SetIconeAlign(zva_left, zvh_center, {6, 0, 0, 0});
        QImage icone(10, 10, QImage::Format_ARGB32_Premultiplied);
        b.SetIcones(icone);
        QCOMPARE(b.width(), largeur + 16);
        b.SetMasquerImages(true);
        QCOMPARE(b.width(), largeur);
        b.SetCaption(QStringLiteral("Une légende plus longue"));
        QVERIFY(b.width() > largeur);
    }

    // Dragged off the button, the skin is the normal one again; the icon stays pressed until the release.
    void presseEtSorti()
    {
        QImage icone(10, 10, QImage::Format_RGB32), presse = icone;
        icone.fill(Qt::green);
        presse.fill(Qt::red);
        TZeltoButton b(QString(), ztb_normale);
        b.resize(60, 24);
        b.SetimgIcone(icone);
        b.SetimgIconePresser(presse);
        const QImage normal = b.grab().toImage();
        QTest::mousePress(&b, Qt::LeftButton);
        QMouseEvent dehors(QEvent::MouseMove, QPointF(30, 60), QPointF(30, 60), Qt::NoButton, Qt::LeftButton,
                           Qt::NoModifier);
        QApplication::sendEvent(&b, &dehors);
        const QImage sorti = b.grab().toImage();
        QCOMPARE(sorti.pixelColor(5, 5), QColor(Qt::red));
        QCOMPARE(sorti.pixel(40, 0), normal.pixel(40, 0));
        QTest::mouseRelease(&b, Qt::LeftButton, {}, QPoint(30, 60));
        QCOMPARE(b.grab().toImage(), normal);
    }

    void clavierEtSouris()
    {
        QDialog dialogue;
        auto *colonne = new QVBoxLayout(&dialogue);
        auto *premier = new TZeltoButton(QStringLiteral("Premier"), ztb_rapide);
        auto *champ = new QLineEdit;
        auto *defaut = new TZeltoButton(QStringLiteral("Valider"), ztb_rapide);
        auto *annuler = new TZeltoButton(QStringLiteral("Annuler"), ztb_rapide);
        for (QWidget *w : std::initializer_list<QWidget *>{premier, champ, defaut, annuler})
            colonne->addWidget(w);
        defaut->setDefault(true);
        annuler->SetCancel(true);
        annuler->SetModalResult(7);
        dialogue.show();
        QVERIFY(QTest::qWaitForWindowActive(&dialogue));
        QSignalSpy premierClique(premier, &TZeltoButton::clicked), valide(defaut, &TZeltoButton::clicked);

        champ->setFocus();
        const QImage sansFocus = premier->grab().toImage();
        QTest::keyClick(champ, Qt::Key_Return);
        QCOMPARE(valide.size(), 1); // the default button, not the first one
        QTest::keyClick(champ, Qt::Key_Backtab);
        QVERIFY(premier->hasFocus());
        QVERIFY2(premier->grab().toImage() != sansFocus, "the keys' place can't be seen");
        QTest::keyClick(premier, Qt::Key_Return);
        QTest::keyClick(premier, Qt::Key_Space);
        QTest::mouseClick(premier, Qt::LeftButton);
        QCOMPARE(premierClique.size(), 3);
        QCOMPARE(valide.size(), 1);

        // Pressed here, released elsewhere: no click.
        QTest::mousePress(premier, Qt::LeftButton);
        QTest::mouseRelease(premier, Qt::LeftButton, {}, QPoint(-20, -20));
        QCOMPARE(premierClique.size(), 3);

        QTest::keyClick(&dialogue, Qt::Key_Escape);
        QTRY_VERIFY(!dialogue.isVisible());
        QCOMPARE(dialogue.result(), 7);
    }
};

QTEST_MAIN(TZeltoButtonTest)
#include "TZeltoButtonTest.moc"
