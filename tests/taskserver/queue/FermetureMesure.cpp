#include "projects/example/ProjetExemple.h"
#include "projects/taches.h"
#include "taskserver/queue/UbackProfils.h"
#include "taskserver/queue/lancement.h"
#include "tests/results/positions/mesures.h"

class FermetureMesure : public QObject
{
    Q_OBJECT

    struct SansTravail : Travailleur
    {
        QString preparer(Transaction &, const IdsRapport &, Genre) override { return Etape::FAVOR; }
        void reveiller() override {}
        void arreterRapport(const IdsRapport &) override {}
        bool estEnCours(const IdsRapport &) const override { return false; }
        void oublierIncidents(const IdsRapport &) override {}
    };

private slots:
    // 50,000 results of competitors, in a project that knows 300,000 domains and a million pages. The queue has one
    // thread: what waits starts after the closing.
    void concurrents()
    {
        BaseDeTest base;
        SansTravail travailleur;
        const TableTravailleurs table{{"PO", &travailleur}, {"AC", &travailleur}, {"IN", &travailleur}};
        const ProjetSeme projet = semerProjet(base, "Grand", {.motsCles = 500, .moteurs = 10, .rapports = 3});
        const auto demander = [&](Genre genre) {
            const auto analyse = std::ranges::find(projet.analyses, genre, &AnalyseExemple::genre);
            Rapport_InsererNouveau(base, analyse->ids, false);
        };
        demander(Genre::LEAD);
        const IdsRapport ids = LancerTachesEnAttente(base, table).value(0).ids;
        base.ExecSQL({"mesure", 1, R"(
            INSERT INTO prj1.src_urldom (nomdomaine)
            SELECT 'http://www.domaine-' || n || '.example' FROM generate_series(1, 300000) n;
            INSERT INTO prj1.src_urldet (url)
            SELECT 'http://www.domaine-' || n % 300000 || '.example/' || n FROM generate_series(1, 1000000) n;
            INSERT INTO prj1.res_leadtmp (idrapport, "position", idor, idmc, url, urldet)
            SELECT [*R*], p, o.idor, m, 'http://www.domaine-' || n || '.example', 'http://www.domaine-' || n || '.example/' || m
            FROM generate_series(1, 500) m, prj1.rapport_or o, generate_series(1, 10) p,
                 LATERAL (SELECT (m * 977 + o.idor * 131 + p * 17) % 310000 AS n) D
            WHERE o.idrapport = [*R*])"},
                     Valeurs().entier("R", ids.rapport));
        for (Genre genre : {Genre::POS, Genre::PRES})
            demander(genre);

        const double etalon = duree(
            psql(base, "SELECT lower(regexp_replace(nomdomaine, '^https?://', '')) FROM prj1.src_urldom GROUP BY 1"));
        QElapsedTimer chrono;
        chrono.start();
        QVERIFY(Rapport_Finaliser(base, ids));
        const double fermeture = double(chrono.nsecsElapsed()) / 1e6;
        demander(Genre::LEAD);
        QCOMPARE(LancerTachesEnAttente(base, table).size(), 3);
        qInfo("%.0f ms against %.0f ms", fermeture, etalon);
        QCOMPARE(base.nombre("SELECT count(*) FROM prj1.res_lead WHERE idrapport = [*R*]",
                             Valeurs().entier("R", ids.rapport)),
                 50'000);
        QVERIFY(fermeture <= 5 * etalon);
    }
};

QTEST_GUILESS_MAIN(FermetureMesure)
#include "FermetureMesure.moc"
