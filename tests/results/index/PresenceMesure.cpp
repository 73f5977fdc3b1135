#include "results/index/TGestionPresence.h"

#include "projects/example/ProjetExemple.h"
#include "tests/results/positions/SourceComptee.h"
#include "tests/results/positions/mesures.h"

// A year of weekly reports, each with all the pages that three engines list for five sites.
class PresenceMesure : public QObject
{
    Q_OBJECT

    static IdsRapport semer(BaseDeTest &base, int sites)
    {
        const ProjetSeme projet = semerProjet(base, QString::number(sites), {0, 3, sites, 53});
        const AnalyseExemple analyse = *std::ranges::find(projet.analyses, Genre::PRES, &AnalyseExemple::genre);
        return {projet.id, analyse.ids.profil, analyse.rapports.last()};
    }

private slots:
    void charger()
    {
        BaseDeTest base;
        const IdsRapport ids = semer(base, 5);
        base.ExecSQL(
            {"essai", 1,
             QString("TRUNCATE prj1.res_pres, prj1.src_pres; INSERT INTO prj1.src_pres "
                     "SELECT n, 'http://site.example/page-' || n FROM generate_series(0, 9999) n;"
                     "INSERT INTO prj1.res_pres (idrapport, idor, idurl, urldet) "
                     "SELECT idrapport, idor, idurl, idurl % 5 * 2000 + idor % 300 + n "
                     "FROM prj1.rapport_or JOIN prj1.rapport_url USING (idrapport), generate_series(1, 1000) n "
                     "WHERE idrapport > %1 - 53 AND idrapport <= %1; ANALYZE")
                 .arg(ids.rapport)});
        QVERIFY(base.nombre("SELECT count(*) FROM prj1.res_pres") > 700'000);
        comparer([&] { TGestionPresence presence(base, ids); },
                 psql(base, "SELECT idurl, idrapport, count(DISTINCT urldet) FROM prj1.res_pres GROUP BY 1, 2"));

        SourceComptee un(base.params()), cinq(base.params());
        const TGestionPresence petit(un, semer(base, 1)), grand(cinq, ids);
        QCOMPARE(cinq.nombre, un.nombre);
    }
};

QTEST_GUILESS_MAIN(PresenceMesure)
#include "PresenceMesure.moc"
