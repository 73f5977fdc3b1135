#include "modules/backlinks/TFrameNOTO.h"

#include "UExport/exporteurs.h"
#include "results/backlinks/releves.h"
#include "tests/modules/BancEcran.h"
#include "tests/results/positions/mesures.h"

// Reports of 100,000 links to five sites.
class LiensMesure : public QObject
{
    Q_OBJECT

    std::unique_ptr<BancEcran<TFrameNOTO>> banc;
    IdsRapport ids;

    std::function<void()> etalon(const QString &requete) { return psql(*banc->baseDeTest, requete.arg(ids.rapport)); }

private slots:
    void initTestCase()
    {
        banc = std::make_unique<BancEcran<TFrameNOTO>>(Genre::NOT,
                                                       TailleExemple{.sites = 5, .rapports = 12, .liens = 100'000});
        ids = {1, banc->analyse.ids.profil, banc->analyse.rapports.last()};
        banc->sql("ANALYZE");
    }
    void cleanupTestCase() { banc.reset(); }

    void synthese()
    {
        const double notre = duree([&] {
            banc->sql(QString("DELETE FROM prj1.cache_syntbl WHERE idrapport = %1;"
                              "DELETE FROM prj1.res_notosynthese WHERE idr = %1")
                          .arg(ids.rapport));
            verifierSynthese(*banc->base, 1, ids.rapport);
        });
        const double reference =
            duree(etalon("SELECT idsdest, count(*), count(DISTINCT ids), count(DISTINCT urldestdet), "
                         "count(DISTINCT ancre) FROM prj1.res_notoanapd WHERE idr = %1 GROUP BY idsdest"));
        qInfo("%.0f ms against %.0f ms", notre, reference);
        QVERIFY(notre <= 5 * reference);
    }

    // The linking sites of the own site, from the click to the filled table.
    void detail()
    {
        banc->ecran.afficherVue(3);
        banc->attendre();
        Grille &synthese = banc->grille();
        comparer(
            [&] {
                emit synthese.clic(3, 1);
                banc->attendre();
            },
            etalon("SELECT nomdomaine, count(*), count(DISTINCT urldestdet), count(DISTINCT upper(ancre)), "
                   "sum(commun.linkjuice(pr, nbl)) FROM prj1.res_notoanapd JOIN prj1.src_urldom ON id = ids "
                   "LEFT JOIN prj1.res_notoanap USING (idr, idp) WHERE idr = %1 AND idsdest = 1 GROUP BY 1"));
    }

    void csv()
    {
        const QTemporaryDir dossier;
        comparer(
            [&] {
                const std::unique_ptr<TExportGenerique> exportation = exporteur(Genre::NOT)->creer();
                exportation->Charger(*banc->base, ids);
                exportation->ExporterCSV(*banc->base, dossier.filePath("liens.csv"));
            },
            etalon("\\copy (SELECT D.nomdomaine, U.url, P.pr, L.urldestdet, L.ancre, P.nbl FROM prj1.res_notoanapd L "
                   "JOIN prj1.src_urldom D ON D.id = L.ids JOIN prj1.src_urldet U ON U.id = L.idp "
                   "LEFT JOIN prj1.res_notoanap P ON P.idr = L.idr AND P.idp = L.idp WHERE L.idr = %1 "
                   "ORDER BY L.idsdest, L.idu) TO STDOUT CSV"));
    }
};

QTEST_MAIN(LiensMesure)
#include "LiensMesure.moc"
