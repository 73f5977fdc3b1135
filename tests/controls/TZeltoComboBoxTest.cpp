#include "controls/TZeltoComboBox.h"
#include "controls/ListeDeroulante.h"

#include <QApplication>
#include <QScreen>
#include <QScrollBar>
#include <QSignalSpy>
#include <QTest>
#include <QWheelEvent>

class TZeltoComboBoxTest : public QObject
{
    Q_OBJECT

    static ListeDeroulante *ouvrir(TZeltoComboBox &boite)
    {
        QTest::mouseClick(&boite, Qt::LeftButton);
        return boite.findChild<ListeDeroulante *>();
    }
    static void cliquer(ListeDeroulante *liste, int index, ListeDeroulante::Zone zone)
    {
        QTest::mouseClick(liste->viewport(), Qt::LeftButton, {}, liste->place(index, zone).center());
    }

private slots:
    void valeurs()
    {
        TZeltoComboBox boite;
        QSignalSpy change(&boite, &TZeltoComboBox::OnSelectionChange);
        QCOMPARE(boite.GetValeur(), -1);
        QVERIFY(!boite.GetItem(0));
        boite.AjouterItem(QStringLiteral("tous"), -1);
        boite.AjouterItem(QStringLiteral("a"), 5);
        boite.AjouterItem(QStringLiteral("b"), 5);
        boite.SupprimerSelection(); // nothing is selected: "tous" stays
        QCOMPARE(boite.count(), 3);
        boite.SetValeur(5);
        QCOMPARE(boite.GetTexte(), QStringLiteral("b"));
        boite.SetValeur(6);
        boite.SetIndex(3);
        QCOMPARE(boite.GetIndex(), 2);
        QVERIFY(boite.Contient(QStringLiteral("TOUS")));
        boite.SupprimerSelection();
        QCOMPARE(boite.count(), 1);
        boite.AjouterTitre(QStringLiteral("groupe")); // its value is -1 as well
        boite.SetValeur(-1);
        QCOMPARE(boite.GetTexte(), QStringLiteral("tous"));
        boite.SetIndex(-1);
        QCOMPARE(boite.GetValeur(), -1);
        QCOMPARE(boite.GetIndex(), -1);
        QVERIFY(change.isEmpty()); // only the user raises it
    }

    void clicAilleursFerme()
    {
        TZeltoComboBox boite;
        boite.AjouterItem(QStringLiteral("a"), 1);
        boite.show();
        ListeDeroulante *liste = ouvrir(boite);
        QCOMPARE(liste->viewport()->height(), liste->place(0, ListeDeroulante::Texte).height()); // whole rows
        QTest::mousePress(liste, Qt::LeftButton, {}, {-50, 200});
        QVERIFY(!boite.listeOuverte());
        boite.ouvrirListe();
        boite.window()->move(boite.window()->pos() + QPoint(30, 10));
        QTRY_VERIFY(!boite.listeOuverte());
    }

    // Marks answer where they stand now, also after scrolling, and keep the chosen item.
    void marques()
    {
        TZeltoComboBox boite;
        boite.SetPngImageCollection(PngListeNatio);
        boite.AjouterTitre(QStringLiteral("Groupe"));
        for (int i = 1; i < 40; ++i) {
            TZeltoComboBoxItem *item = boite.AjouterItem(QString::number(i), i);
            item->AvecCase = true;
            item->IconeDroite = 1;
        }
        boite.SetIndex(1);
        boite.resize(200, 22);
        boite.show();
        QSignalSpy change(&boite, &TZeltoComboBox::OnSelectionChange), coche(&boite, &TZeltoComboBox::OnCheckChange),
            icone(&boite, &TZeltoComboBox::OnClickIcone);

        for (const int index : {2, 30}) {
            for (const auto zone : {ListeDeroulante::Case, ListeDeroulante::IconeDroite}) {
                ListeDeroulante *liste = ouvrir(boite);
                QVERIFY(boite.listeOuverte());
                liste->verticalScrollBar()->setValue((index - 2) * 22);
                cliquer(liste, index, zone);
                QVERIFY(!boite.listeOuverte());
            }
            QVERIFY(boite.GetItem(index)->Coche);
            QCOMPARE(coche.takeFirst()[0].value<TZeltoComboBoxItem *>(), boite.GetItem(index));
            QCOMPARE(icone.takeFirst()[0].value<TZeltoComboBoxItem *>(), boite.GetItem(index));
        }
        cliquer(ouvrir(boite), 0, ListeDeroulante::Texte); // a group title
        QCOMPARE(boite.GetIndex(), 1);
        QVERIFY(change.isEmpty() && coche.isEmpty() && icone.isEmpty());

        cliquer(ouvrir(boite), 3, ListeDeroulante::Texte);
        QCOMPARE(boite.GetIndex(), 3);
        QCOMPARE(change.size(), 1);

        boite.SetChoixMultiple(true);
        cliquer(ouvrir(boite), 4, ListeDeroulante::Texte);
        QVERIFY(boite.GetItem(4)->Coche);
        QTest::keyClick(&boite, Qt::Key_Down);
        QCOMPARE(boite.GetIndex(), 3);
        QCOMPARE(change.size(), 1);
    }

    void clavierEtMolette()
    {
        TZeltoComboBox boite;
        boite.AjouterTitre(QStringLiteral("Groupe 1"));
        boite.AjouterItem(QStringLiteral("Belgique"), 1);
        boite.AjouterTitre(QStringLiteral("Groupe 2"));
        boite.AjouterItem(QStringLiteral("France"), 2);
        boite.AjouterItem(QStringLiteral("Finlande"), 3);
        boite.SetIndex(1);
        boite.show();
        QVERIFY(QTest::qWaitForWindowActive(&boite));
        boite.clearFocus();
        const auto tourner = [&boite](const QPoint &angle = {0, -120}) {
            QWheelEvent cran(QPointF(5, 5), QPointF(5, 5), {}, angle, Qt::NoButton, Qt::NoModifier, Qt::NoScrollPhase,
                             false);
            QApplication::sendEvent(&boite, &cran);
        };
        tourner();
        QCOMPARE(boite.GetIndex(), 1); // merely passed over
        boite.setFocus();
        tourner();
        QCOMPARE(boite.GetIndex(), 3);
        for (int i = 0; i < 15; ++i) { // a touchpad: less than a notch up, and sideways
            tourner({0, 7});
            tourner({40, 7});
        }
        QCOMPARE(boite.GetIndex(), 3);
        tourner({0, 15});
        QCOMPARE(boite.GetIndex(), 1);
        tourner();
        for (const Qt::Key touche : {Qt::Key_PageUp, Qt::Key_PageDown, Qt::Key_Home, Qt::Key_End}) // for the page
            QTest::keyClick(&boite, touche);
        QCOMPARE(boite.GetIndex(), 3);
        QTest::keyClick(&boite, Qt::Key_Up);
        QCOMPARE(boite.GetIndex(), 1);
        QTest::keyClick(&boite, Qt::Key_Up);
        QCOMPARE(boite.GetIndex(), 1);
        QTest::keyClicks(&boite, QStringLiteral("fi"));
        QCOMPARE(boite.GetValeur(), 3);

        QTest::keyClick(&boite, Qt::Key_Down, Qt::AltModifier);
        ListeDeroulante *liste = boite.findChild<ListeDeroulante *>();
        QVERIFY(boite.listeOuverte());
        QTest::keyClick(liste, Qt::Key_Up);
        QTest::keyClick(liste, Qt::Key_Escape);
        QCOMPARE(boite.GetValeur(), 3);
        boite.ouvrirListe();
        QTest::keyClick(liste, Qt::Key_Up);
        QTest::keyClick(liste, Qt::Key_Return);
        QCOMPARE(boite.GetValeur(), 2);

        // In the open list the item under the mouse is the one meant, also after the wheel.
        for (int i = 10; i < 40; ++i)
            boite.AjouterItem(QString::number(i), i);
        boite.ouvrirListe();
        const QPoint point = liste->place(2, ListeDeroulante::Texte).center();
        QWheelEvent cran(point, liste->viewport()->mapToGlobal(point), {}, QPoint(0, -120), Qt::NoButton,
                         Qt::NoModifier, Qt::NoScrollPhase, false);
        QApplication::sendEvent(liste->viewport(), &cran);
        const int defile = liste->verticalScrollBar()->value() / 22;
        QVERIFY(defile > 0);
        QTest::keyClick(liste, Qt::Key_Return);
        QCOMPARE(boite.GetIndex(), 2 + defile);
    }

    void resteSurEcran()
    {
        TZeltoComboBox boite;
        for (int i = 0; i < 20; ++i)
            boite.AjouterItem(QStringLiteral("https://www.example.com/une/adresse/assez/longue/%1").arg(i), i);
        boite.AjouterItem(QString(300, 'm'), 20); // a group may be called so
        const QRect ecran = boite.screen()->availableGeometry();
        boite.resize(100, 22);
        for (const QPoint &coin : {ecran.topLeft(), ecran.bottomRight() - QPoint(100, 22)}) {
            boite.move(coin);
            boite.show();
            const QRect liste = ouvrir(boite)->geometry();
            QVERIFY(ecran.contains(liste));
            QVERIFY(!liste.intersects(boite.geometry()));
            boite.fermerListe();
        }
    }
};

QTEST_MAIN(TZeltoComboBoxTest)
#include "TZeltoComboBoxTest.moc"
