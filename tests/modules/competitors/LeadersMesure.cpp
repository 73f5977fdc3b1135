#include "modules/competitors/TframeLEAD.h"

#include "displaykit/groups/PanneauGroupes.h"
#include "modules/competitors/TpopUpRegroupementDomaine2.h"
#include "tests/modules/BancEcran.h"
#include "tests/results/positions/mesures.h"

#include <QLineEdit>

class LeadersMesure : public QObject
{
    Q_OBJECT

    // Opens the popup on a group, and types a letter into its filter.
    static double dureePopup(BancEcran<TframeLEAD> &banc, int domaines)
    {
        const int rapport = banc.analyse.rapports.last();
        banc.sql(QString("DELETE FROM prj1.res_lead; INSERT INTO prj1.res_lead (idrapport, url) "
                         "SELECT %1, id FROM prj1.src_urldom LIMIT %2; ANALYZE")
                     .arg(rapport)
                     .arg(domaines));
        TpopUpRegroupementDomaine2 popup(&banc.ecran);
        return duree([&] {
            QEventLoop boucle;
            QTimer guet;
            connect(&guet, &QTimer::timeout, [&] {
                if (!popup.EstAffiche())
                    return;
                guet.stop();
                popup.repaint();
                banc.visibles<QLineEdit>(&popup).first()->setText("e");
                popup.repaint();
                popup.Fermer();
                boucle.quit();
            });
            guet.start(1);
            popup.Afficher(&banc.ecran, banc.base, {1, banc.analyse.ids.profil, rapport}, 1);
            boucle.exec();
        });
    }

private slots:
    void filtre()
    {
        BancEcran<TframeLEAD> banc(Genre::LEAD, {500, 10, 5, 24});
        banc.sql("ANALYZE");
        const int dernier = banc.analyse.rapports.last();
        const double notre = duree([&] { banc.choisir(0, 0); });
        const double etalon =
            duree(psql(*banc.baseDeTest,
                       QString("SELECT url, count(*) FROM prj1.res_lead WHERE idrapport IN (%1, %2) GROUP BY url")
                           .arg(dernier - 1)
                           .arg(dernier)));
        qInfo("%.0f ms against %.0f ms", notre, etalon);
        QVERIFY(notre <= 4 * etalon);
    }

    void regroupement()
    {
        BancEcran<TframeLEAD> banc(Genre::LEAD);
        banc.sql(QString("INSERT INTO prj1.src_urldom (nomdomaine) SELECT 'http://' || md5(n::text) || '.example' "
                         "FROM generate_series(1, 20000) n;"
                         "INSERT INTO prj1.groupesite (idgs, idprofil, nom) VALUES (1, %1, 'Groupe')")
                     .arg(banc.analyse.ids.profil));
        const double peu = dureePopup(banc, 20), beaucoup = dureePopup(banc, 20000);
        const double etalon = duree(psql(*banc.baseDeTest, "SELECT id, nomdomaine FROM prj1.src_urldom"));
        qInfo("%.0f ms more against %.0f ms", beaucoup - peu, etalon);
        QVERIFY(beaucoup - peu <= 3 * etalon);
    }
};

QTEST_MAIN(LeadersMesure)
#include "LeadersMesure.moc"
