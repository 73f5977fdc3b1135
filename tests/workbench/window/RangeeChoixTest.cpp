#include "controls/TZeltoBTMultiple.h"
#include "workbench/project/TTabOnglet.h"
#include "workbench/setup/BandeEtapes.h"
#include "workbench/setup/BandeOnglets.h"

#include <QLineEdit>
#include <QTest>

// Makes a row with the choices a, b, c and d, of which the first is chosen, and tells which one is chosen next.
using Fabrique = std::function<QWidget *(QWidget *page, const std::function<void(int)> &noter)>;

class RangeeChoixTest : public QObject
{
    Q_OBJECT
private slots:
    void clavierEtSouris_data();
    void clavierEtSouris();
};

void RangeeChoixTest::clavierEtSouris_data()
{
    QTest::addColumn<Fabrique>("fabrique");
    QTest::addColumn<QPoint>("place"); // of another choice than the last one made
    QTest::newRow("tabs of a project, of which one fits") << Fabrique([](QWidget *page, const auto &noter) {
        auto *onglets = new TTabOnglet(page);
        onglets->resize(330, TTabOnglet::HAUTEUR);
        onglets->Initialiser("projet");
        for (int id = 1; id < 4; ++id)
            onglets->AjouterOnglet(id, Genre::POS, QString("abcd"[id]));
        for (QWidget *bouton : onglets->findChildren<QWidget *>())
            bouton->hide();
        QObject::connect(onglets, &TTabOnglet::choisi, onglets, &TTabOnglet::SelectionnerOnglet);
        QObject::connect(onglets, &TTabOnglet::choisi, page, noter);
        return onglets;
    }) << QPoint(20, 55);
    QTest::newRow("steps") << Fabrique([](QWidget *page, const auto &noter) {
        auto *etapes = new BandeEtapes(true, page);
        etapes->resize(400, 36);
        etapes->Montrer({{0, "a"}, {1, "b"}, {2, "c"}, {3, "d"}}, 0);
        QObject::connect(etapes, &BandeEtapes::choisie, page, noter);
        return etapes;
    }) << QPoint(150, 20);
    QTest::newRow("tabs of a popup") << Fabrique([](QWidget *page, const auto &noter) {
        auto *onglets = new BandeOnglets({{"a", {}}, {"b", {}}, {"c", "aide"}, {"d", {}}}, page);
        onglets->resize(400, 32);
        QObject::connect(onglets, &BandeOnglets::choisi, page, noter);
        return onglets;
    }) << QPoint(50, 25);
    QTest::newRow("switch") << Fabrique([](QWidget *page, const auto &noter) {
        auto *boutons = new TZeltoBTMultiple({"a", "b", "c", "d"}, tbm_normale, page);
        boutons->SetItemIndex(0);
        QObject::connect(boutons, &TZeltoBTMultiple::onchange, page, [=] { noter(boutons->ItemIndex()); });
        return boutons;
    }) << QPoint(150, 10);
}

void RangeeChoixTest::clavierEtSouris()
{
    QFETCH(Fabrique, fabrique);
    QFETCH(QPoint, place);
    QWidget page;
    QLineEdit champ(&page);
    champ.move(0, 100);
    QList<int> choisis;
    QWidget *rangee = fabrique(&page, [&](int rang) { choisis << rang; });
    page.resize(400, 150);
    page.show();
    QVERIFY(QTest::qWaitForWindowActive(&page));
    const auto presser = [](const QList<Qt::Key> &touches) {
        for (const Qt::Key touche : touches)
            QTest::keyClick(QApplication::focusWidget(), touche);
    };

    presser({Qt::Key_Tab});
    QVERIFY(rangee->hasFocus());
    const QImage avecCadre = rangee->grab().toImage();
    presser({Qt::Key_Left, Qt::Key_Right, Qt::Key_Right, Qt::Key_Right, Qt::Key_Right});
    QVERIFY(rangee->grab().toImage() != avecCadre);
    QCOMPARE(rangee->accessibleName(), "d");
    QCOMPARE(choisis, {});
    presser({Qt::Key_Return, Qt::Key_Left, Qt::Key_Space});
    QCOMPARE(choisis, QList<int>({3, 2}));

    presser({Qt::Key_Tab});
    QVERIFY(champ.hasFocus());
    choisis.clear();
    QTest::mouseClick(page.windowHandle(), Qt::LeftButton, {}, rangee->mapTo(&page, place));
    QCOMPARE(choisis.size(), 1);
    QVERIFY(champ.hasFocus());
}

QTEST_MAIN(RangeeChoixTest)
#include "RangeeChoixTest.moc"
