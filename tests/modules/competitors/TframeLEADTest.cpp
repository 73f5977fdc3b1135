#include "modules/competitors/TframeLEAD.h"

#include "controls/BoutonImage.h"
#include "controls/TZeltoButton.h"
#include "displaykit/groups/PanneauGroupes.h"
#include "modules/competitors/BandeauLeaders.h"
#include "modules/competitors/TpopUpRegroupementDomaine2.h"
#include "tests/modules/BancEcran.h"
#include "tests/support/screens/GardeBoites.h"

#include <QApplication>
#include <QClipboard>
#include <QLineEdit>
#include <QListWidget>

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
        return QApplication::clipboard()->text().replace("</td><td nowrap>", "|");
    }
    void cliquerBandeau(int x)
    {
        QTest::mouseClick(banc->visibles<BandeauLeaders>().first(), Qt::LeftButton, {}, {x, 15});
        banc->attendre();
    }

private slots:
    void init() { banc = std::make_unique<BancEcran<TframeLEAD>>(Genre::LEAD); }
    void cleanup() { banc.reset(); }

    void classement()
    {
        QVERIFY(copie().contains("Sites suivis au delà des 20 meilleurs sites"));
        QVERIFY(copie().contains("|62|=|"));
        banc->choisir(Nombre, 4);
        QVERIFY(copie().contains(QRegularExpression(R"(\|Nouv\.\|.*velo-direct)")));
        QVERIFY(copie().contains(QRegularExpression(R"(>\|-\|Disp\.\|0\|.*disparu)")));
        banc->charger(banc->analyse.rapports.first());
        QVERIFY(!copie().contains("Sites suivis") && !copie().contains("Evolution"));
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
        emit banc->grille().clic(4, 2);
        QCOMPARE(banc->pageDemandee, site + banc->grille().texte(3, 2).mid(1));
        cliquerBandeau(50);
        QVERIFY(banc->sousTitre().startsWith("Evolution"));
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
