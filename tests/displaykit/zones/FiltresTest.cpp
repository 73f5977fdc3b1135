/*
 * Builds a filter column with one page, puts lists, radio buttons, check boxes or a grid in it,
 * and checks how filters are cleared, laid out and folded. Qt Test calls init() before each test
 * and each data row, so they all start from a new column 250 pixels wide. Layout is compared in
 * exact pixels, after Disposer() where a control was added, hidden or refilled.
 */
#include "displaykit/zones/TGestionZoneFiltre.h"

#include "controls/GroupeRadio.h"
#include "controls/TZeltoComboBox.h"
#include "displaykit/tables/Grille.h"
#include "displaykit/zones/BandeFiltre.h"

#include <QCheckBox>
#include <QLabel>
#include <QSignalSpy>
#include <QTest>

class FiltresTest : public QObject
{
    Q_OBJECT

private slots:
    void init();
    void enlever_data();
    void enlever();
    void selonLesControles();
    void listeEnGrille();
    void replier();

private:
    std::unique_ptr<QWidget> colonne;
    std::unique_ptr<TGestionZoneFiltre> zone;
    TUnPanelFiltre *page = nullptr;
};

void FiltresTest::init()
{
    // The old zone goes before the column it was built on; replacing the column first would leave
    // the zone with a destroyed widget.
    zone.reset();
    colonne = std::make_unique<QWidget>();
    colonne->resize(250, 500);
    zone = std::make_unique<TGestionZoneFiltre>(colonne.get());
    page = zone->AjouterPanel(new QWidget);
}

void FiltresTest::enlever_data()
{
    QTest::addColumn<int>("combo");
    QTest::addColumn<int>("radio");
    QTest::addColumn<bool>("coche");
    QTest::addColumn<int>("evenements");
    QTest::newRow("liste") << 2 << 0 << false << 1;
    QTest::newRow("radio") << 0 << 1 << false << 1;
    QTest::newRow("case") << 0 << 0 << true << 1;
    // Two controls are away from their first value here, so two signals are expected, one from
    // each.
    QTest::newRow("liste et case") << 1 << 0 << true << 2;
}

// The link takes the filter away: each control that was set says so, once.
void FiltresTest::enlever()
{
    QFETCH(int, combo);
    QFETCH(int, radio);
    QFETCH(bool, coche);
    auto *liste = new TZeltoComboBox;
    for (int i = 0; i < 3; ++i)
        liste->AjouterItem(QString::number(i), i);
    auto *choix = new GroupeRadio({"a", "b"});
    auto *boite = new QCheckBox("c");
    TUnFiltre *filtre =
        page->AjouterFiltre({.titre = new QLabel("titre"), .combo = liste, .radio = choix, .coche = boite});
    liste->SetIndex(combo);
    choix->SetItemIndex(radio);
    boite->setChecked(coche);
    filtre->AfficherIndicateur(true);
    colonne->show();
    // The spies come after the values are set, so only what the link causes is counted.
    QSignalSpy surListe(liste, &TZeltoComboBox::OnSelectionChange), surChoix(choix, &GroupeRadio::OnClick),
        surBoite(boite, &QCheckBox::clicked);
    auto *bande = filtre->panel()->findChild<BandeFiltre *>();
    // A click on the band outside the link must change nothing; the short wait gives a delayed
    // clearing time to show.
    QTest::mouseClick(bande, Qt::LeftButton, {}, QPoint(3, 3));
    QTest::qWait(30);
    QVERIFY(filtre->Actif());
    QTest::mouseClick(bande, Qt::LeftButton, {}, bande->rectLien().center());
    QTRY_VERIFY(!filtre->Actif());
    QTEST(int(surListe.size() + surChoix.size() + surBoite.size()), "evenements");
    QCOMPARE(liste->GetIndex(), 0);
    QCOMPARE(choix->ItemIndex(), 0);
    QVERIFY(!boite->isChecked());
    QVERIFY(!page->FiltreActif());
}

// A hidden control takes no room, and what stands below moves up.
void FiltresTest::selonLesControles()
{
    auto *premier = new TZeltoComboBox;
    auto *titre = new QLabel("titre");
    TUnFiltre *haut = page->AjouterFiltre({.titre = titre, .combo = premier});
    TUnFiltre *bas = page->AjouterFiltre({.coche = new QCheckBox("c")});
    zone->Disposer();
    QCOMPARE(premier->y(), 25);
    QCOMPARE(haut->panel()->height(), 55);
    // The first panel starts at 10 and is 55 high, hence 65. Hiding the title gives 16 pixels
    // back, hence 49, and hiding the whole panel lets the second one start at 10.
    QCOMPARE(bas->panel()->y(), 65);
    QCOMPARE(premier->width(), 219);
    haut->SetIconeEtat(12);
    QCOMPARE(premier->width(), 182);
    titre->hide();
    zone->Disposer();
    QCOMPARE(bas->panel()->y(), 49);
    haut->panel()->hide();
    zone->Disposer();
    QCOMPARE(bas->panel()->y(), 10);
}

void FiltresTest::listeEnGrille()
{
    auto *grille = new Grille;
    grille->setTaille(1, 6);
    TUnFiltre *filtre = page->AjouterFiltre({.coche = new QCheckBox("c")});
    filtre->SetGrille(grille);
    filtre->Disposer();
    // Six rows get a height of seven plus 4 pixels, eight rows only five plus 4: past some length
    // the grid becomes lower.
    QCOMPARE(grille->height(), 7 * grille->hauteurDefaut() + 4);
    grille->setTaille(1, 8);
    filtre->Disposer();
    QCOMPARE(grille->height(), 5 * grille->hauteurDefaut() + 4);
    QVERIFY(filtre->panel()->height() > grille->y() + grille->height());
}

void FiltresTest::replier()
{
    colonne->show();
    zone->SetTitre("Filtrer", 3, 12);
    QSignalSpy largeur(zone.get(), &TGestionZoneFiltre::largeurChangee);
    QTest::mouseClick(colonne->childAt(5, 200), Qt::LeftButton);
    QVERIFY(zone->estReduite());
    QCOMPARE(colonne->width(), 51);
    QTest::mouseClick(colonne->childAt(5, 200), Qt::LeftButton);
    QVERIFY(!zone->estReduite());
    QCOMPARE(colonne->width(), 250);
    QCOMPARE(largeur.size(), 2);

    // By keyboard, which stays where the column is unfolded again.
    QVERIFY(QTest::qWaitForWindowActive(colonne.get()));
    colonne->childAt(5, 200)->setFocus();
    // Space folds, the first Return unfolds and the second folds again. Each key goes to whatever
    // has the focus by then, so the column ends folded only if the focus stays on the control that
    // folds it.
    for (const Qt::Key touche : {Qt::Key_Space, Qt::Key_Return, Qt::Key_Return})
        QTest::keyClick(QApplication::focusWidget(), touche);
    QVERIFY(zone->estReduite());
}

QTEST_MAIN(FiltresTest)
#include "FiltresTest.moc"
