/*
 * Seeds a project into a test database and checks that the rows hold the cases other tests build
 * on, then that the loaders read them back correctly. The database is shared by all the tests
 * here, which run in the order they are declared. Some leave changes behind: chargeurs renames the
 * first project and one of its analyses, exemple creates the sample project that the two tests
 * after it need, and the last two add projects of their own. A new test that counts rows must
 * allow for what ran before it.
 */
#include "projects/example/ProjetExemple.h"

#include "projects/ProjetsProfils.h"
#include "projects/TGestionProjets.h"
#include "projects/TInfoEnvoisAutomatiqueMail.h"
#include "projects/TInfoProfil.h"
#include "projects/chargement.h"
#include "tests/support/BaseDeTest.h"

#include <QtTest>

// The clock for all seeding and loading here. The dates expected below, such as 20190109 for the
// latest report, follow from it, so changing it means changing them.
static const QDateTime MAINTENANT(QDate(2019, 1, 10), QTime(9, 0));

// What other tests count on when they take their expected values from the tables.
class ProjetExempleTest : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase();
    void cleanupTestCase() { base.reset(); }
    void analyses();
    void contenu_data();
    void contenu();
    void chargeurs();
    void exemple();
    void exemplePresentable();
    void exempleRefaitEtRenomme();
    void autreTaille();
    void enCours();

private:
    // A pointer, so that the database is set up in initTestCase and let go in cleanupTestCase, and
    // not with the test object.
    std::unique_ptr<BaseDeTest> base;
    // Holds the report ids of each analysis in order of creation, so tests can compare them with
    // what is loaded.
    ProjetSeme projet;
};

void ProjetExempleTest::initTestCase()
{
    base = std::make_unique<BaseDeTest>();
    projet = semerProjet(*base, "Essai", {}, MAINTENANT);
    QCOMPARE(projet.id, 1);
    // The name is taken: the second attempt must throw and leave nothing behind, as the count of
    // one project shows.
    QVERIFY_THROWS_EXCEPTION(Erreur, semerProjet(*base, "Essai", {}, MAINTENANT));
    QCOMPARE(base->nombre("SELECT count(*) FROM commun.projet"), 1);
}

void ProjetExempleTest::analyses()
{
    const QList<TProjetProfil> profils = ProjetsProfils_Charger(*base, 1, MAINTENANT);
    QCOMPARE(profils.size(), 5);
    for (const TProjetProfil &profil : profils) {
        const TInfoProfil info(*base, {1, profil.id});
        // Three reports for the positions, one for the audit and two for each of the other three
        // analyses make ten in all.
        QCOMPARE(profil.nbr, profil.genre == Genre::POS ? 3 : profil.genre == Genre::ANS ? 1 : 2);
        QCOMPARE(info.rapports.size(), profil.nbr);
        QCOMPARE(info.rapports.first().date, profil.dernier);
        // The two lists run in opposite directions: loaded reports start with the latest, seeded
        // ones end with it. The index relies on the analyses having ids from 1 upwards in seeding
        // order.
        QCOMPARE(info.rapports.first().id, projet.analyses[profil.id - 1].rapports.last());
        QVERIFY(profil.prochain >= MAINTENANT && profil.dernier < MAINTENANT);
    }
    QCOMPARE(TGestionProjets(*base, MAINTENANT).GetProjet(1)->idprofilvar, 1);
}

void ProjetExempleTest::contenu_data()
{
    // Each row is a query that gives a single boolean. The reports are numbered through the whole
    // project: 1 to 3 are the positions, 4 and 5 the leaders, 6 and 7 the links, and 10 is the
    // last of the presence reports.
    QTest::addColumn<QString>("sql");
    const auto vrai = [](const char *nom, const char *sql) { QTest::newRow(nom) << sql; };
    vrai("two pages of one site for one keyword", R"(SELECT EXISTS (SELECT FROM res_pos WHERE idrapport = 3
        GROUP BY idor, idmc, idurl HAVING count(DISTINCT urldet) > 1))");
    // a, b and c are the best positions of the project's own site in reports 1, 2 and 3, NULL
    // where it wasn't found. So b NULL with a c is a new entry, b with c NULL a lost one, and a
    // below both means that the oldest was the best.
    vrai("new, gone and best in the oldest report", R"(WITH R AS (
        SELECT idor, idmc, idurl, min("position") FILTER (WHERE idrapport = 1) AS a,
               min("position") FILTER (WHERE idrapport = 2) AS b, min("position") FILTER (WHERE idrapport = 3) AS c
        FROM res_pos WHERE idurl = 1 GROUP BY 1, 2, 3)
        SELECT bool_or(b IS NULL AND c > 0) AND bool_or(b > 0 AND c IS NULL) AND bool_or(a < b AND a < c) FROM R)");
    // The project has 10 keywords, so fewer than 10 with a position for site 1 means that at least
    // one was never found.
    vrai("a keyword never found", "SELECT count(DISTINCT idmc) < 10 FROM res_pos WHERE idurl = 1");
    // EXCEPT in both directions: what is only in report 5 is new, what is only in report 4 is
    // gone. Exactly one of each is expected.
    vrai("one new and one gone leader, more than 100 in all", R"(SELECT
        (SELECT count(DISTINCT url) > 100 FROM res_lead WHERE idrapport = 5) AND
        1 = (SELECT count(*) FROM (SELECT url FROM res_lead WHERE idrapport = 5 EXCEPT SELECT url FROM res_lead WHERE idrapport = 4) a) AND
        1 = (SELECT count(*) FROM (SELECT url FROM res_lead WHERE idrapport = 4 EXCEPT SELECT url FROM res_lead WHERE idrapport = 5) b))");
    vrai("one link gained, one lost", R"(SELECT
        1 = (SELECT count(*) FROM (SELECT idp, urldestdet FROM res_notoanapd WHERE idr = 7 EXCEPT SELECT idp, urldestdet FROM res_notoanapd WHERE idr = 6) a) AND
        1 = (SELECT count(*) FROM (SELECT idp, urldestdet FROM res_notoanapd WHERE idr = 6 EXCEPT SELECT idp, urldestdet FROM res_notoanapd WHERE idr = 7) b))");
    // The filter lets three values through, so a count of 3 proves that each of them occurs.
    vrai("PageRanks", "SELECT count(DISTINCT pr) = 3 FROM res_notoanap WHERE idr = 7 AND pr IN (-1, 0, 5)");
    // Site 1 is the project's own. The group that is looked for has links, but none to it.
    vrai("a site that links to competitors only", R"(SELECT EXISTS (SELECT FROM res_notoanapd WHERE idr = 7
        GROUP BY ids HAVING NOT bool_or(idsdest = 1)))");
    vrai("announced pages", "SELECT count(DISTINCT nb) = 3 FROM reqinfo WHERE idr = 10 AND nb IN (-1, 0, 1001)");
    vrai("a page that one engine lacks", R"(SELECT EXISTS (SELECT FROM res_pres WHERE idrapport = 10
        GROUP BY urldet HAVING count(DISTINCT idor) = 1) AND EXISTS (SELECT FROM res_pres WHERE idrapport = 10
        GROUP BY urldet HAVING count(DISTINCT idor) = 2))");
    vrai("volumes",
         "SELECT count(DISTINCT nbrzone) = 3 FROM rapport_mc WHERE idrapport = 3 AND nbrzone IN (-3, 0, 1000)");
    // More rows than different keywords is only possible if one is in several groups.
    vrai("a keyword in two groups", "SELECT count(*) > count(DISTINCT idmc) FROM groupemc_detail");
    // Applies the stored rules to the ranked pages with the database's own matching function. Both
    // sides are first brought to a comparable form.
    vrai("a page in two groups", R"(SELECT EXISTS (SELECT FROM groupeurl_detail D JOIN
        (SELECT DISTINCT urldet FROM res_pos WHERE idurl = 1) P ON commun.regleurl(commun.adressecomparee(P.urldet), commun.adressecomparee(D.regle), D.typeregle)
        GROUP BY urldet HAVING count(DISTINCT idgroupe) = 2))");
    // 13 weeks times 4 kinds are 52 pairs. The last week ends on Sunday 6 January, the last full
    // one before the test's clock.
    vrai("13 weeks of four kinds",
         "SELECT count(DISTINCT (datestart, type)) = 52 AND max(dateend) = '2019-01-06' FROM analytics_recup");
    vrai("the audit", R"(SELECT count(*) = 250 AND max(prof) = 6 AND count(DISTINCT etat) = 5 AND max(lr) = 100
        AND bool_and(prof = 0 OR nble > 0) FROM "cr1-4".page)");
    // A page can't be more than one click deeper than any page that links to it. Links added to
    // the seed without adjusting the depths would break this.
    vrai("click depths fit the links", R"(SELECT bool_and(D.prof <= S.prof + 1) FROM "cr1-4".link L
        JOIN "cr1-4".page S ON S.idp = L.ids JOIN "cr1-4".page D ON D.idp = L.idd)");
    vrai("missing and doubled titles", R"(SELECT bool_or(titre = '') AND bool_or(titre <> '' AND nb > 1)
        FROM (SELECT titre, count(*) AS nb FROM "cr1-4".duplicatetitremeta GROUP BY 1) t)");
    vrai("nobody typed weights", "SELECT bool_and(ponderationmcauto = 0) FROM profils");
    vrai("nothing computed yet", R"(SELECT NOT EXISTS (SELECT FROM res_pos WHERE score IS NOT NULL)
        AND NOT EXISTS (SELECT FROM cache_meilpos) AND NOT EXISTS (SELECT FROM res_notosynthese)
        AND NOT EXISTS (SELECT FROM res_notoanapd WHERE gagner OR perdu))");
}

void ProjetExempleTest::contenu()
{
    QFETCH(QString, sql);
    // SET LOCAL lasts only as long as the transaction. The queries can name the tables without a
    // schema, and the path doesn't leak into the tests that follow.
    Transaction t(*base);
    t.ExecSQL({"essai", 1, "SET LOCAL search_path = prj1"});
    TZeltoQuery q = t.Open({"essai", 1, sql});
    // The first row must be fetched before a value can be read.
    QVERIFY(q.suivante());
    QVERIFY(q.booleen(0));
}

void ProjetExempleTest::chargeurs()
{
    // One object is filled again and again on purpose. The braces after the database hold project,
    // analysis and report, in that order.
    TdatasetOR rapport;
    Charger_Rapport(*base, {1, 1, 3}, rapport);
    ChargerPositions(*base, {1, 1, 3}, rapport);
    QCOMPARE(rapport.motsCles.size(), 10);
    QVERIFY(std::ranges::any_of(rapport.motsCles,
                                [](const Tindmc &m) { return m.mc == "vélo électrique" && m.volume == 1000; }));
    QCOMPARE(rapport.moteurs.size(), 3);
    QCOMPARE(rapport.urls.first().url, "http://www.atelier-velo.example");
    QVERIFY(rapport.urls.first().propr);
    QCOMPARE(rapport.positions.size(), base->nombre("SELECT count(*) FROM prj1.res_pos WHERE idrapport = 3"));
    QCOMPARE(rapport.positions.first().position, 1);

    Charger_RapportNoto(*base, {1, 3, 6}, rapport);
    // Loading a report of links must clear the keywords and positions that the previous report
    // left in the object.
    QVERIFY(rapport.motsCles.isEmpty() && rapport.positions.isEmpty());
    QCOMPARE(rapport.urls.first().pr, 5);

    // Among the leaders a site of the project has the id of its domain.
    Charger_RapportProfil(*base, {1, 2, 5}, rapport);
    QCOMPARE(rapport.urls.size(), 3);
    for (const TindUrl &site : rapport.urls)
        QVERIFY(base->nombre(
                    QString("SELECT count(*) FROM prj1.res_lead WHERE idrapport = 5 AND url = %1").arg(site.id)) > 0);

    // Sites that no analysis follows any more, or an audit alone, aren't shown.
    const auto suivis = [&](const char *changement) {
        // The loader gets this transaction and not the database, so it sees the change made just
        // before within it.
        Transaction t(*base);
        t.ExecSQL({"essai", 1, changement});
        Charger_RapportProfil(t, {1, 2, 5}, rapport);
        return rapport.urls.size();
    };
    QCOMPARE(suivis("DELETE FROM prj1.profil_url WHERE idurl = 2"), 2);
    // With no row left at all nothing tells which sites are followed, and all three are shown,
    // more than after removing just one.
    QCOMPARE(suivis("DELETE FROM prj1.profil_url"), 3);
    QCOMPARE(suivis("DELETE FROM prj1.profil_url; INSERT INTO prj1.profil_url VALUES (4, 1), (4, 2)"), 2);

    // The positions have keyword groups; the links analysis has none.
    QCOMPARE(RecupererGroupesMC(*base, {1, 1, 3}).size(), 2);
    QCOMPARE(RecupererGroupesMC(*base, {1, 3, 7}).size(), 0);
    // Without a report in the ids the latest one gives the date. "1" asks for the full name with
    // project and analysis, "0" for the date alone.
    QCOMPARE(GetNomFichierExport(*base, {1, 1}, "1"), "Essai - Positions de l'atelier - 20190109");
    QCOMPARE(GetNomFichierExport(*base, {1, 1, 2}, "0"), "20190102");
    // An analysis that doesn't exist gives empty names and 30 December 1899, not an error.
    QCOMPARE(GetNomFichierExport(*base, {1, 99}, "1"), " -  - 18991230");
    // Two analyses of one name don't share a file.
    base->ExecSQL(
        {"essai", 1, "UPDATE prj1.profils SET nom = (SELECT nom FROM prj1.profils WHERE id = 1) WHERE id = 2"});
    // The number in brackets is the analysis id, added only once two analyses share a name.
    QCOMPARE(GetNomFichierExport(*base, {1, 1}, "1"), "Essai - Positions de l'atelier (1) - 20190109");
    QCOMPARE(GetNomFichierExport(*base, {1, 1, 2}, "1"), "Essai - Positions de l'atelier (1) - 20190102");
    // Nor do two reports of a project with a long name.
    base->ExecSQL(
        {"essai", 1, "UPDATE commun.projet SET nom = commun.chiffre(repeat('é', 300), [*CLE*]) WHERE id = 1"});
    // Shortening must take from the project's name and leave the end whole, since analysis, id and
    // date are what tell the files apart.
    QVERIFY(
        NomFichierSur(GetNomFichierExport(*base, {1, 1}, "1")).endsWith("éé - Positions de l'atelier (1) - 20190109"));
    QCOMPARE(NettoyerNomFichier("a\\/:?\"<>|*b"), "a*b");
}

void ProjetExempleTest::exemple()
{
    // The second call finds the project already there and must add nothing: the highest report
    // stays 18, and the sequence below gives 19.
    for (int i = 0; i < 2; ++i)
        creerProjetExemple(*base, "Projet d'exemple", MAINTENANT);
    // Previews open these reports by number.
    const QList<std::pair<Genre, int>> attendus{
        {Genre::POS, 18}, {Genre::LEAD, 3}, {Genre::NOT, 17}, {Genre::ANS, 10}, {Genre::PRES, 11}};
    const QList<TProjetProfil> profils = ProjetsProfils_Charger(*base, PROJET_EXEMPLE, MAINTENANT);
    // The order of the analyses matters as well as the numbers, since the position in the list
    // plus one is used as the analysis id.
    for (int i = 0; i < attendus.size(); ++i) {
        QCOMPARE(profils[i].genre, attendus[i].first);
        QCOMPARE(TInfoProfil(*base, {PROJET_EXEMPLE, i + 1}).rapports.first().id, attendus[i].second);
    }
    QCOMPARE(base->nombre("SELECT nextval('\"prj-10\".rapports_id_seq')"), 19);
    // The sample project must leave no trace in these two common tables.
    QCOMPARE(base->nombre("SELECT count(*) FROM commun.filecomplete WHERE idprojet = -10"), 0);
    QCOMPARE(base->nombre("SELECT count(*) FROM commun.dernierrapport WHERE idprojet = -10"), 0);
}

void ProjetExempleTest::exemplePresentable()
{
    Transaction t(*base);
    t.ExecSQL({"essai", 1, R"(SET LOCAL search_path = "prj-10")"});
    // Brings the texts of the sample project into one column, with enciphered ones made readable,
    // so that one pattern can check them all. Joined texts such as address and title are tested
    // together.
    TZeltoQuery textes = t.Open({"essai", 1, R"(
        SELECT commun.clair(mc, [*CLE*]) FROM mc UNION SELECT commun.clair(nom, [*CLE*]) FROM profils
        UNION SELECT urldet || titre FROM res_pos UNION SELECT url FROM src_urldet UNION SELECT url FROM src_pres
        UNION SELECT urldestdet || ancre FROM res_notoanapd UNION SELECT mc FROM analytics_mcana
        UNION SELECT url FROM "cr-10-4".page UNION SELECT titre || meta FROM "cr-10-4".duplicatetitremeta
        UNION SELECT h1 FROM "cr-10-4".duplicateh1 UNION SELECT texte FROM "cr-10-4".link
        UNION SELECT texte FROM "cr-10-4".link_ext)"});
    // Signs such as '<', '%' or '_' would point to markup or an unfilled placeholder. The failing
    // text is the message, as the row alone wouldn't show where it came from.
    while (textes.suivante())
        QVERIFY2(!textes.texte(0).contains(QRegularExpression("[<%_]")), qPrintable(textes.texte(0)));

    // One row on the reports of the first analysis: their ids by date, whether they span 70 days,
    // whether every request has finished, and whether no position is given twice for one engine
    // and keyword.
    TZeltoQuery rapports = t.Open({"essai", 1, R"(
        SELECT string_agg(id::text, ' ' ORDER BY date), max(date) - min(date) = interval '70 days',
               NOT EXISTS (SELECT FROM reqlisting WHERE etat <> 'FI'),
               NOT EXISTS (SELECT FROM res_pos GROUP BY idrapport, idor, idmc, "position" HAVING count(*) > 1)
        FROM rapports WHERE idprofil = 1)"});
    QVERIFY(rapports.suivante());
    // The missing numbers belong to reports of the other analyses, which lie between these in
    // time.
    QCOMPARE(rapports.texte(0), "2 4 6 8 9 12 13 14 15 16 18");
    QVERIFY(rapports.booleen(1) && rapports.booleen(2) && rapports.booleen(3));
}

void ProjetExempleTest::exempleRefaitEtRenomme()
{
    const auto nom = [this] { return ProjetsProfils_Charger(*base, PROJET_EXEMPLE, MAINTENANT).first().nom; };
    const QString positions = R"(SELECT count(*) FROM "prj-10".res_pos)";
    // The emptied table serves as a marker: it stays empty as long as the project is only renamed
    // and fills again when it is rebuilt.
    base->ExecSQL({"essai", 1, R"(DELETE FROM "prj-10".res_pos;
        UPDATE "prj-10".profils SET nom = commun.chiffre('Rankings', [*CLE*]))"});
    creerProjetExemple(*base, "Sample project", MAINTENANT);
    QCOMPARE(base->nombre("SELECT count(*) FROM commun.projet WHERE id = -10 AND "
                          "commun.clair(nom, [*CLE*]) = 'Sample project'"),
             1);
    // The analysis has its own name back although the project's data wasn't rebuilt, as the next
    // line shows.
    QCOMPARE(nom(), "Positions");
    QCOMPARE(base->nombre(positions), 0);

    // Without the stored version the project counts as out of date, so the next call builds it
    // anew, positions included. The other project's rows must survive that.
    base->ExecSQL({"essai", 1, "DELETE FROM commun.parametre WHERE nom = 'versionProjetExemple'"});
    creerProjetExemple(*base, "Projet d'exemple", MAINTENANT);
    QVERIFY(base->nombre(positions) > 0);
    QVERIFY(base->nombre("SELECT count(*) FROM prj1.res_pos") > 0);
}

void ProjetExempleTest::autreTaille()
{
    // The numbers are keywords, engines, sites and reports.
    const ProjetSeme grand = semerProjet(*base, "Grand", {15, 12, 4, 5, false}, MAINTENANT);
    const QString schema = QString("prj%1").arg(grand.id);
    QCOMPARE(grand.analyses.first().rapports.size(), 5);
    // Three counts packed into one number: 12 engines * 1000 + 15 keywords * 10 + 4 sites = 12154.
    // This stays readable only with fewer than 100 keywords and 10 sites.
    QCOMPARE(
        base->nombre("SELECT count(DISTINCT idor) * 1000 + count(DISTINCT idmc) * 10 + count(DISTINCT idurl) FROM " +
                     schema + ".res_pos"),
        12154);
    // The smallest case, where an analysis has one report and so nothing to compare it with.
    const ProjetSeme petit = semerProjet(*base, "Petit", {2, 1, 1, 1, false}, MAINTENANT);
    QCOMPARE(petit.analyses[2].rapports.size(), 1);
}

void ProjetExempleTest::enCours()
{
    // The last value asks for analyses that are still under way, and the zeros must not keep them
    // from being created.
    const ProjetSeme seme = semerProjet(*base, "Encore", {0, 0, 0, 0, true}, MAINTENANT);
    for (const TProjetProfil &profil : ProjetsProfils_Charger(*base, seme.id, MAINTENANT)) {
        // Strictly between the ends: 0 would look as if nothing had begun, 100 as if all were
        // done.
        QVERIFY2(profil.progression > 0 && profil.progression < 100, qPrintable(profil.nom));
        QVERIFY(!TInfoProfil(*base, {seme.id, profil.id}).rapports.first().etat.contains('F'));
    }
    // One paused task for each of the five analyses.
    QCOMPARE(base->nombre(QString("SELECT count(*) FROM commun.tache WHERE idpr = %1 AND pause = 'O'").arg(seme.id)),
             5);
}

QTEST_GUILESS_MAIN(ProjetExempleTest)
#include "ProjetExempleTest.moc"
