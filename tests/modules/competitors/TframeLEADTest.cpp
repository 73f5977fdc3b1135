#include "modules/competitors/TframeLEAD.h"

#include "controls/BoutonImage.h"
#include "controls/TZeltoBTMultiple.h"
#include "controls/TZeltoButton.h"
#include "displaykit/LibelleLien.h"
#include "displaykit/groups/PanneauGroupes.h"
#include "modules/competitors/BandeauLeaders.h"
#include "modules/competitors/TpopUpRegroupementDomaine2.h"
#include "tests/modules/BancEcran.h"
#include "tests/results/positions/SourceComptee.h"
#include "tests/support/screens/GardeBoites.h"

#include <QApplication>
#include <QClipboard>
#include <QLineEdit>
#include <QScrollBar>

enum Filtre { Moteur, MotCle, Nombre };
constexpr int Site = 5, Premier = 3; // column and row

class TframeLEADTest : public QObject
{
    Q_OBJECT

    std::unique_ptr<BancEcran<TframeLEAD>> banc;

    QString copie()
    {
        for (TZeltoButton *bouton : banc->visibles<TZeltoButton>())
            if (bouton->Caption() == "Copier Tableau")
                bouton->click();
        return QApplication::clipboard()->text().replace('\t', '|');
    }
    void cliquerBandeau(int x)
    {
        const QWidget *bandeau = banc->visibles<BandeauLeaders>().first();
        QTest::mouseClick(banc->ecran.windowHandle(), Qt::LeftButton, {}, bandeau->mapTo(&banc->ecran, QPoint(x, 15)));
        banc->attendre();
    }

private slots:
    void init() { banc = std::make_unique<BancEcran<TframeLEAD>>(Genre::LEAD); }
    void cleanup() { banc.reset(); }

    void classement()
    {
        QVERIFY(copie().contains("Sites suivis au-delà des 20 meilleurs sites"));
        QVERIFY(copie().contains("|62|=|"));
        banc->choisir(Nombre, 4);
        QVERIFY(copie().contains(QRegularExpression(R"(\|Nouv\.\|.*velo-direct)")));
        QVERIFY(copie().contains(QRegularExpression(R"(\n\|-\|Disp\.\|0\|.*disparu)")));
        banc->charger(banc->analyse.rapports.first());
        QVERIFY(!copie().contains("Sites suivis") && !copie().contains("Evolution"));
    }
    // Who has left the first 20 is told even when fewer are ranked now.
    void peuDeLeaders()
    {
        banc->sql("DELETE FROM prj1.res_lead WHERE (position > 1 OR idmc > 1) AND idrapport = " +
                  QString::number(banc->analyse.rapports.last()));
        banc->charger(banc->analyse.rapports.last());
        QCOMPARE(copie().count("Disp."), 20);
    }
    void piedDuTableau()
    {
        banc->ecran.resize(1100, 450);
        banc->choisir(Nombre, 4);
        Grille &grille = banc->grille();
        const int suivis = grille.debutPied(), sortis = suivis + 1;
        QTRY_VERIFY(!grille.ligneMasquee(suivis) && !grille.ligneMasquee(sortis));
        QVERIFY(grille.texte(0, suivis).startsWith("Sites suivis"));
        QCOMPARE(grille.texte(0, sortis), "Sites sortis du classement");
        emit grille.clic(0, sortis);
        QVERIFY(grille.ligneMasquee(suivis) && grille.ligneMasquee(sortis));
        QVERIFY(grille.rectangleCellule(Site, suivis - 1).bottom() < grille.viewport()->height());
        QVERIFY(!grille.rectangleCellule(Site, suivis - 1).isEmpty());
    }
    void enonces()
    {
        const auto compte = std::make_shared<SourceComptee>(banc->baseDeTest->params());
        banc->base = compte;
        banc->choisir(Nombre, 4);
        QCOMPARE(compte->nombre, 0);
        const auto detailler = [&](int groupes, int coches) {
            cliquerBandeau(50);
            banc->sql(QString("TRUNCATE prj1.groupesite, prj1.groupesite_detail;"
                              "INSERT INTO prj1.groupesite (idgs, idprofil, nom) SELECT n, %1, n "
                              "FROM generate_series(1, %2) n;"
                              "INSERT INTO prj1.groupesite_detail (idgs, idurl) SELECT idgs, idgs FROM prj1.groupesite")
                          .arg(banc->analyse.ids.profil)
                          .arg(groupes));
            banc->charger(banc->analyse.rapports.last());
            for (int ligne = Premier; ligne < Premier + coches; ++ligne)
                if (banc->grille().texte(0, ligne) != "Y")
                    emit banc->grille().clic(0, ligne);
            compte->nombre = 0;
            cliquerBandeau(900);
            return compte->nombre;
        };
        const int peu = detailler(1, 1);
        QVERIFY(peu > 0);
        QCOMPARE(detailler(20, 10), peu);

        // Changes of weights that follow each other are scored once.
        compte->nombre = 0;
        for (int i = 0; i < 10; ++i)
            banc->ecran.signalerChangements(Changement::PoidsMoteurs);
        QTRY_VERIFY_WITH_TIMEOUT(compte->nombre >= peu, 30'000);
        banc->attendre();
        QCOMPARE(compte->nombre, peu);
    }
    void analyseDetaillee()
    {
        cliquerBandeau(900);
        QVERIFY(banc->sousTitre().startsWith("Evolution"));
        const QString site = banc->grille().texte(Site, Premier);
        emit banc->grille().clic(0, Premier);
        banc->choisir(Moteur, 1);
        cliquerBandeau(900);
        QCOMPARE(banc->grille().texte(3, 1), site);
        banc->grille().replierTout(false);
        QTRY_VERIFY(!banc->grille().rectangleCellule(4, 2).isEmpty());
        QWidget *table = banc->grille().viewport();
        const QPoint bouton = banc->grille().rectangleCellule(4, 2).center();
        QTest::mouseMove(table, bouton);
        QTest::mouseClick(table, Qt::LeftButton, {}, bouton);
        QCOMPARE(banc->pageDemandee, site + banc->grille().texte(3, 2).mid(1));
        cliquerBandeau(50);
        QVERIFY(banc->sousTitre().contains(QRegularExpression("analyse du <b>[0-9/]{10}</b>$")));
    }
    // Behind the detail the ranking stays where the user left it, until a filter changes what it shows.
    void placeDuClassement()
    {
        banc->ecran.resize(1100, 450);
        emit banc->grille().clic(0, Premier);
        QScrollBar *barre = banc->grille().verticalScrollBar();
        barre->setValue(5);
        cliquerBandeau(900);
        cliquerBandeau(50);
        QCOMPARE(barre->value(), 5);
        cliquerBandeau(900);
        banc->choisir(Moteur, 1);
        cliquerBandeau(50);
        QCOMPARE(barre->value(), barre->minimum());
    }
    void analyseDetailleeAuClavier()
    {
        const auto presser = [&](const QList<Qt::Key> &touches) {
            for (const Qt::Key touche : touches)
                QTest::keyClick(banc->ecran.focusWidget(), touche);
        };
        banc->grille().setFocus();
        presser({Qt::Key_Home, Qt::Key_Down, Qt::Key_Space});
        auto *lien = banc->visibles<BandeauLeaders>().first()->findChild<LibelleLien *>();
        QVERIFY(lien->isVisible());
        banc->visibles<BandeauLeaders>().first()->findChild<TZeltoBTMultiple *>()->setFocus();
        presser({Qt::Key_Tab});
        QCOMPARE(banc->ecran.focusWidget(), lien);
        presser({Qt::Key_Return});
        banc->attendre();
        QVERIFY(!banc->sousTitre().startsWith("Evolution"));
        QVERIFY(!lien->isVisible());
    }
    void echec()
    {
        banc->base->ExecSQL({"essai", 1, "ALTER TABLE prj1.res_lead RENAME TO ailleurs"});
        GardeBoites boites;
        boites.attendre();
        banc->choisir(Moteur, 1);
        QVERIFY(boites.toutesVenues());
        QCOMPARE(banc->filtre(Moteur).GetIndex(), 0);
    }
    void regrouper()
    {
        emit banc->grille().clic(Site, 0);
        auto *popup = banc->ecran.findChild<TpopUpRegroupementDomaine2 *>();
        // The popup runs a loop of its own.
        QTimer guet;
        connect(&guet, &QTimer::timeout, this, [&] {
            if (!popup->EstAffiche())
                return;
            guet.stop();
            const auto fermer = qScopeGuard([=] { popup->Fermer(); });
            auto *panneau = popup->findChild<PanneauGroupes *>();
            auto *nom = banc->visibles<QLineEdit>(panneau).first();
            nom->setText(" A & <b> ");
            emit nom->returnPressed();
            QTRY_VERIFY_WITH_TIMEOUT(panneau->courant() > 0, 30'000);
            banc->visibles<QLineEdit>(popup).first()->setText("-shop");
            for (BoutonImage *bouton : banc->visibles<BoutonImage>(popup))
                if (bouton->toolTip().contains("tous les sites affichés"))
                    emit bouton->clicked();
            emit panneau->enregistrer();
            QTRY_VERIFY_WITH_TIMEOUT(panneau->isEnabled(), 30'000);

            // Another group comes and goes.
            const int choisi = panneau->courant();
            emit panneau->creer("autre");
            QTRY_VERIFY_WITH_TIMEOUT(panneau->courant() != choisi, 30'000);
            const int autre = panneau->courant();
            auto *liste = panneau->findChild<TZeltoComboBox *>();
            liste->SetValeur(choisi);
            emit liste->OnSelectionChange();
            emit panneau->supprimer(autre);
            QTRY_VERIFY_WITH_TIMEOUT(panneau->isEnabled() && liste->count() == 2, 30'000);
            QCOMPARE(panneau->courant(), choisi);
        });
        guet.start(20);
        QTRY_COMPARE_WITH_TIMEOUT(banc->grille().texte(Site, Premier), "- A & <b> -", 30'000);

        emit banc->grille().clic(0, Premier);
        cliquerBandeau(900);
        QCOMPARE(banc->grille().texte(3, 1), "- A & <b> -");
        banc->base->ExecSQL({"essai", 1, "DELETE FROM prj1.groupesite"});
        banc->ecran.signalerChangements(Changement::DuModule);
        QTRY_VERIFY_WITH_TIMEOUT(banc->sousTitre().startsWith("Evolution"), 30'000);
        QVERIFY(!copie().contains("A &amp;"));
    }
};

QTEST_MAIN(TframeLEADTest)
#include "TframeLEADTest.moc"
