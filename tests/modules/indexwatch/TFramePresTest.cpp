#include "modules/indexwatch/TFramePres.h"
#include "displaykit/TGraphiqueEcran.h"

#include "tests/modules/BancEcran.h"

#include <QDesktopServices>

enum Filtre { Site, Moteur };

class TFramePresTest : public QObject
{
    Q_OBJECT

    QUrl ouverte;

public slots:
    void ouvrir(const QUrl &adresse) { ouverte = adresse; }

private slots:
    void troisVues()
    {
        BancEcran<TFramePres> banc(Genre::PRES);
        // Nothing below may need the database.
        banc.base->ExecSQL({"essai", 1, "DROP SCHEMA prj1 CASCADE"});
        const QString moteur = banc.grille().texte(0, 2);
        const int listees = banc.grille().entier(2, 2);
        emit banc.grille().clic(2, 2);
        QCOMPARE(banc.filtre(Moteur).GetTexte(), moteur);
        QCOMPARE(banc.grille().nombreAffichees(), listees);

        QDesktopServices::setUrlHandler("http", this, "ouvrir");
        banc.grille().trier(0, true);
        const int ligne = banc.grille().lignesAffichees().back();
        emit banc.grille().clic(0, ligne);
        QCOMPARE(ouverte, QUrl(banc.filtre(Site).GetTexte() + banc.grille().texte(0, ligne)));
        QDesktopServices::unsetUrlHandler("http");

        banc.ecran.afficherVue(1);
        TGraphiqueEcran &courbes = *banc.visibles<TGraphiqueEcran>().first();
        const QPoint premiere = courbes.dessin().entreesLegende().first().rect.center().toPoint();
        QTest::mouseClick(&courbes, Qt::LeftButton, {}, premiere);
        banc.choisir(Site, 1);
        QVERIFY(!courbes.graphique().series.first().visible); // as the user had left it
        const QString site = banc.filtre(Site).GetTexte();
        for (int onglet : {3, 1}) {
            banc.ecran.afficherVue(onglet);
            QCOMPARE(banc.filtre(Site).GetTexte(), site);
            QVERIFY(banc.sousTitre().contains(site));
        }
        const int total = banc.grille().nombreLignes() - 1, pages = banc.grille().entier(2, total);
        emit banc.grille().clic(0, total);
        QCOMPARE(banc.filtre(Moteur).GetIndex(), 0);
        QCOMPARE(banc.grille().nombreAffichees(), pages);
    }
};

QTEST_MAIN(TFramePresTest)
#include "TFramePresTest.moc"
