#include "modules/siteaudit/TframeAnalyse.h"

#include "UExport/exporteurs.h"
#include "UExport/frame/EcrivainHTML.h"
#include "displaykit/TPilePopups.h"
#include "displaykit/tables/Grille.h"
#include "modules/siteaudit/lists/popups.h"
#include "platform/Textes.h"
#include "projects/example/ProjetExemple.h"
#include "querystores/SQL_analyseSite.h"
#include "results/site/TGSMSiteMap.h"
#include "tests/results/positions/mesures.h"

// The most that the main thread does between two ticks: its own time, whatever else the machine runs.
struct Pouls : QTimer
{
    Pouls()
    {
        callOnTimeout([this, avant = tempsDuFil()]() mutable {
            const double maintenant = tempsDuFil();
            tenu = std::max(tenu, maintenant - std::exchange(avant, maintenant));
        });
        start(5);
    }

    double tenu = 0;
};

// An audit of 100,000 pages.
class AuditMesure : public QObject
{
    Q_OBJECT

    IdsRapport semer(const QString &nom, int pages)
    {
        const ProjetSeme projet = semerProjet(*m_base, nom, {.pages = pages});
        const AnalyseExemple &audit = *std::ranges::find(projet.analyses, Genre::ANS, &AnalyseExemple::genre);
        m_base->ExecSQL({"essai", 0, "VACUUM ANALYZE"});
        return {projet.id, audit.ids.profil, audit.rapports.last()};
    }
    static double uneFois(const std::function<void()> &action)
    {
        QElapsedTimer chrono;
        chrono.start();
        action();
        return chrono.nsecsElapsed() / 1e6;
    }
    static void attendre(const std::function<bool()> &fini)
    {
        while (!fini())
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    }
    // Changes with every row that is written.
    qint64 ecritures()
    {
        return m_base->nombre(R"(SELECT (SELECT sum(xmin::text::bigint) FROM "cr1-4".page)
            + (SELECT sum(xmin::text::bigint) FROM "cr1-4".cache_contenu)
            + (SELECT sum(xmin::text::bigint) FROM "cr1-4".cache_liancre))");
    }

    std::shared_ptr<BaseDeTest> m_base;
    IdsRapport m_ids;

private slots:
    void initTestCase()
    {
        m_base = std::make_shared<BaseDeTest>();
        m_ids = semer("Grand", 100'000);
    }
    void cleanupTestCase() { m_base.reset(); }

    // The first opening computes what the audit stores; a later one writes nothing.
    void ouverture()
    {
        const double pages = duree(psql(*m_base, R"(SELECT url, etat FROM "cr1-4".page)"));
        const double groupes = duree(psql(*m_base, R"(SELECT texte, count(*) FROM "cr1-4".link GROUP BY 1)")) +
                               duree(psql(*m_base, R"(SELECT idm, count(*) FROM "cr1-4".occmc GROUP BY 1)"));
        double premiereVue = 1e9, toutes = 1e9, tenu = 0;
        qint64 ecrit = 0;
        for (bool premiere : {true, true, true, false}) {
            if (premiere)
                m_base->ExecSQL({"essai", 0, R"(TRUNCATE "cr1-4".cache_contenu)"});
            ServicesModule services(m_base);
            TframeAnalyse ecran(services);
            ecran.resize(1200, 700);
            ecran.show();
            QTest::qWait(100); // fonts and pictures

            Pouls pouls;
            const double vue = uneFois([&] {
                ecran.charger(m_ids, true);
                attendre([&] { return ecran.vueMontree() && ecran.vueMontree()->partie()->prete(); });
            });
            const double reste = uneFois([&] { attendre([&] { return !ecran.occupe(); }); });
            qInfo("directories %.0f ms against %.0f ms; all views %.0f ms against %.0f ms", vue, pages, vue + reste,
                  groupes);
            for (int onglet = 1; ecran.afficherVue(onglet); ++onglet) {
                for (int partie = 0; partie < ecran.vueMontree()->parties().size(); ++partie) {
                    ecran.vueMontree()->choisirPartie(partie);
                    QTest::qWait(20);
                }
            }
            ouvrirResumePage(ecran, 1);
            attendre([] { return !TPilePopups::instance().vide(); });
            QTest::qWait(20);
            tenu = std::max(tenu, pouls.tenu);
            if (premiere) {
                premiereVue = std::min(premiereVue, vue);
                toutes = std::min(toutes, vue + reste);
                ecrit = ecritures();
            }
        }
        qInfo("main thread held for %.0f ms", tenu);
        QCOMPARE(ecritures(), ecrit);
        QVERIFY(tenu <= 100);
        QVERIFY(premiereVue <= 3 * pages);
        QVERIFY(toutes <= 3 * groupes);
    }

    void sitemap()
    {
        const RapportSite rapport(*m_base, m_ids);
        std::optional<TGSMSiteMap> candidats;
        const double lecture = duree([&] { candidats.emplace(*m_base, rapport); });
        const ChoixSitemap choix{
            true, true, true, true, {rapport.groupes().first().id}, {"*/rayon-1*7", "*.pdf", rapport.adresse("/")}};
        const double selection = duree([&] { candidats->Selectionner(choix); });
        qInfo("%.0f ms against %.0f ms", selection, lecture);
        QVERIFY(selection <= lecture / 4);
    }

    void csv()
    {
        const QTemporaryDir dossier;
        const auto exporter = [&](const IdsRapport &ids) {
            const auto fichier = exporteur(Genre::ANS)->creer();
            fichier->Charger(*m_base, ids);
            return duree([&] { fichier->ExporterCSV(*m_base, dossier.filePath("pages.csv")); });
        };
        const auto imprimer = [&](const Enonce &enonce) {
            const Enonce &etats = SQL_analyseSite::etats_des_pages;
            return uneFois(psql(*m_base, remplir(QString(enonce.sql).replace("[*ETATS*]", etats.sql),
                                                 {{"IDPROJ", m_ids.projet}, {"IDANA", m_ids.profil}})));
        };
        const double grand = exporter(m_ids);
        const double etalon =
            imprimer(SQL_analyseSite::toutes_les_pages) + imprimer(SQL_analyseSite::liens_des_chemins);
        const double moyen = exporter(semer("Moyen", 10'000));
        qInfo("%.0f ms against %.0f ms of psql and %.0f ms for a tenth", grand, etalon, moyen);
        QVERIFY(grand <= 3 * etalon);
        QVERIFY(grand <= 12 * moyen);
    }

    // All blocks of a report, and all views: with two hundred groups at most half as long again as with five.
    void groupes()
    {
        QList<TValeurUnBloc> blocs;
        const TGestionExportation catalogue;
        for (const TUneExportation &donnee : catalogue.Module(indiceModele(Genre::ANS))->exportations)
            blocs.append({tb_exportTab, QString("t=%1\r\na=0\r\nb=1\r\nc=1").arg(donnee.id)});
        const auto mesurer = [&](int nombre) {
            m_base->ExecSQL({"essai", 0, R"(
                DELETE FROM prj1.groupeurl;
                DELETE FROM prj1.groupeurl_detail;
                INSERT INTO prj1.groupeurl (idgroupe, nomgroupe) SELECT n, 'Groupe ' || n FROM generate_series(1, [*N*]) n;
                INSERT INTO prj1.groupeurl_detail (idgroupe, regle, typeregle)
                SELECT n, '*/serie-' || n || '/*', 0 FROM generate_series(1, [*N*]) n)"},
                            Valeurs().entier("N", nombre));
            const auto rapport = exporteur(Genre::ANS)->creer();
            rapport->Charger(*m_base, m_ids);
            const double exportation = duree([&] {
                EcrivainHTML page("audit", rapport->options);
                rapport->ecrireBlocs(*m_base, blocs, true, page);
            });
            ServicesModule services(m_base);
            TframeAnalyse ecran(services);
            ecran.resize(1200, 700);
            ecran.show();
            const double vues = duree([&] {
                ecran.charger(m_ids, true);
                attendre([&] { return !ecran.occupe(); });
            });
            return std::pair(exportation, vues);
        };
        const auto peu = mesurer(5), beaucoup = mesurer(200);
        qInfo("report %.0f ms against %.0f ms, views %.0f ms against %.0f ms", beaucoup.first, peu.first,
              beaucoup.second, peu.second);
        QVERIFY(beaucoup.first <= 1.5 * peu.first);
        QVERIFY(beaucoup.second <= 1.5 * peu.second);
    }

    // The lists that aren't paged, with a row for every page.
    void listeEntiere()
    {
        m_base->ExecSQL({"essai", 0, R"(UPDATE "cr1-4".duplicatetitremeta SET titre = '')"});
        ServicesModule services(m_base);
        TframeAnalyse ecran(services);
        ecran.resize(1200, 700);
        ecran.show();
        QTest::qWait(100);
        Pouls pouls;
        ecran.charger(m_ids, true);
        attendre([&] { return !ecran.occupe(); });
        ecran.afficherVue(2);
        ecran.vueMontree()->choisirPartie(1);
        QTest::qWait(20);
        const QList<Grille *> grilles = ecran.findChildren<Grille *>();
        Grille *liste = std::ranges::max(grilles, {}, &Grille::nombreLignes);
        QVERIFY(liste->isVisible() && liste->nombreLignes() > 99'000);
        for (int colonne : {0, 0, 2}) {
            QTest::mouseClick(liste->viewport(), Qt::LeftButton, {},
                              liste->rectangleCellule(colonne, 0).topLeft() + QPoint(5, 5));
            QCOMPARE(liste->colonneTri(), colonne);
            QTest::qWait(20);
        }
        qInfo("main thread held for %.0f ms", pouls.tenu);
        QVERIFY(pouls.tenu <= 100);
    }
};

QTEST_MAIN(AuditMesure)
#include "AuditMesure.moc"
