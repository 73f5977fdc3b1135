#include "collection/google/analytics/TGAauto.h"
#include "projects/TGestionProjets.h"
#include "projects/taches.h"
#include "taskserver/queue/UbackProfils.h"
#include "taskserver/queue/lancement.h"
#include "taskserver/queue/tachesGoogle.h"
#include "taskserver/queue/tachesServeur.h"
#include "tests/collection/google/BancGoogle.h"
#include "tests/support/compterEnonces.h"
#include "tests/world/projetEssai.h"

#include <QJsonArray>

namespace {

const QString SITE = ProjetEssai::SITES[0], MARCHE = ProjetEssai::SITES[1];

QDate lundi(int age)
{
    return QDate::currentDate().addDays(1 - QDate::currentDate().dayOfWeek() - 7 * age);
}

// The project of the test world, whose own site is matched.
struct Banc : BancGoogle
{
    Banc()
    {
        semerProjetEssai(*base);
        ajouterCompte();
        cocher(SITE, "1001");
    }
    void cocher(const QString &site, const QString &vue)
    {
        TAPIGoogleV3_rapprochement().associer(*base, site, vue);
        ActionenCours_DemanderMaj(*base);
    }
    // `neuf`: with a worker that knows nothing of the one before.
    void lancer(bool neuf = true)
    {
        reussi.reset();
        google.journal.clear();
        if (neuf) {
            travailleur.reset();
            travailleur = std::make_unique<TGAauto>(*base, Tache_FinaliserGA, PAS);
            QObject::connect(travailleur.get(), &TGAauto::fini, &monde, [this](bool bien) { reussi = bien; });
            travailleur->demarrer();
        }
        Rapport_InsererNouveau(*base, idsTacheServeur(TACHE_GA), false);
        Tache_MajEtape(*base, TACHE_GA, Etape::AT);
        LancerTachesEnAttente(*base, {{"GA", travailleur.get()}});
    }
    // "ok", or the task log of a failure.
    QString executer(bool neuf = true)
    {
        lancer(neuf);
        if (!QTest::qWaitFor([this] { return reussi.has_value(); }, 60'000))
            return "no end";
        return *reussi ? "ok" : travailleur->prendreJournal().join('\n');
    }
    // The ages of the weeks that were asked for, in their order.
    QList<qint64> semainesDemandees() const
    {
        QList<qint64> ages;
        for (const QByteArray &ligne : google.journal)
            if (const QByteArrayList champs = ligne.split('\t'); champs.size() == 5)
                ages.append(QDate::fromString(champs[4], Qt::ISODate).daysTo(lundi(0)) / 7);
        ages.erase(std::unique(ages.begin(), ages.end()), ages.end()); // the pages of one week
        return ages;
    }
    QStringList visites(int projet = 1)
    {
        QStringList liste =
            lignes("SELECT concat_ws(chr(9), datestart, idorana, mc, nbvisits) FROM #analytics_valormc V "
                   "JOIN #analytics_recup R ON R.id = idrecupana AND type = 1 "
                   "JOIN #analytics_mcana USING (idmcana)",
                   projet);
        liste.sort();
        return liste;
    }
    QStringList attendu()
    {
        QStringList liste;
        aCote([&] {
            liste = QString(RequeteWeb(monde.adresse() + "/google/attendu").executer().corps).trimmed().split('\n');
        });
        liste.sort();
        return liste;
    }
    QString valeur(const QString &sql) { return lignes(sql).join('|'); }

    std::optional<bool> reussi;
    std::unique_ptr<TGAauto> travailleur;
};

} // namespace

class TGAautoTest : public QObject
{
    Q_OBJECT
private slots:
    void premiereFoisPuisReprise();
    void semainesDuProjet();
    void pages_data();
    void pages();
    void sommes();
    void echecs();
    void coupeeEnRoute();
    void changementsEnRoute();
};

void TGAautoTest::premiereFoisPuisReprise()
{
    Banc banc;
    semerProjetEssai(*banc.base);
    semerProjetEssai(*banc.base);
    banc.lignes("UPDATE commun.projet SET etat = 1 WHERE id = 3 RETURNING id");
    banc.monde.regles.quota = 2;
    QCOMPARE(banc.executer(), "ok");
    QCOMPARE(banc.semainesDemandees(), QList<qint64>({1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12}));
    QCOMPARE(banc.demandes("/data/ga\t200"), 13); // the newest has two pages
    QCOMPARE(banc.demandes("/token"), 1);
    QCOMPARE(banc.visites(1), banc.attendu());
    QCOMPARE(banc.visites(2), banc.attendu());
    QCOMPARE(banc.visites(3), QStringList());
    QCOMPARE(banc.valeur("SELECT count(*) FROM #analytics_recup WHERE dateend = datestart + 6"), "48");
    QCOMPARE(banc.valeur("SELECT count(DISTINCT idmc) FROM #analytics_raprochementmc"), "11");
    QCOMPARE(banc.valeur("SELECT count(*) FROM commun.tache"), "0");
    QCOMPARE(banc.valeur("SELECT to_char(date, 'ID HH24:MI') FROM commun.filecomplete WHERE type = 'GA'"), "1 06:00");
    QCOMPARE(banc.valeur("SELECT typeana FROM commun.dernierrapport"), "GGA");

    const QString tailles = "SELECT concat_ws(' ', (SELECT count(*) FROM #analytics_recup), "
                            "(SELECT count(*) FROM #analytics_mcana), (SELECT sum(nbvisits) FROM #analytics_valormc), "
                            "(SELECT sum(nbvisits) FROM #analytics_valurl), (SELECT sum(nbvisits) FROM "
                            "#analytics_valurlormc), (SELECT sum(nbvisits) FROM #analytics_valvisite))";
    const QString avant = banc.valeur(tailles);
    QCOMPARE(banc.executer(), "ok");
    QCOMPARE(banc.semainesDemandees(), QList<qint64>{1});
    QCOMPARE(banc.valeur(tailles), avant);

    // A keyword that came since is linked when a report closes.
    banc.lignes("DELETE FROM #analytics_raprochementmc RETURNING idmc");
    banc.lignes(
        "WITH R AS (INSERT INTO #rapports (idprofil, date, etat) VALUES (1, now(), 'E') RETURNING id) "
        "INSERT INTO commun.tache (idpr, idpro, idr, type, etape) SELECT 1, 1, id, 'PO', 'FI' FROM R RETURNING idr");
    QVERIFY(Rapport_Finaliser(*banc.base, {1, 1, 1}));
    QCOMPARE(banc.valeur("SELECT count(DISTINCT idmc) FROM #analytics_raprochementmc"), "11");
}

void TGAautoTest::semainesDuProjet()
{
    Banc banc;
    const SiteDeProjet site = sitesDesProjets(*banc.base).first();
    const auto semaines = [&](QDate jour) { return SiteMesure(*banc.base, site, jour).semaines; };
    QCOMPARE(semaines(QDate(2024, 3, 10)).first(), QDate(2024, 2, 26)); // a Sunday isn't over
    QCOMPARE(semaines(QDate(2024, 3, 11)).first(), QDate(2024, 3, 4));

    banc.lignes("INSERT INTO #rapports (idprofil, date) VALUES (1, '2024-01-03'), (2, '2020-01-01') RETURNING id");
    QCOMPARE(semaines(QDate(2024, 3, 11)).last(), QDate(2023, 10, 9));
    QCOMPARE(semaines(QDate(2029, 1, 1)).size(), 104);

    const SiteMesure mesure(*banc.base, site, QDate(2024, 3, 11));
    for (const QDate stockee : {QDate(2024, 2, 26), QDate(2024, 2, 19)})
        QVERIFY(mesure.ecrireSemaine(*banc.base, stockee, {}));
    QCOMPARE(semaines(QDate(2024, 3, 11)).first(3), QList({QDate(2024, 3, 4), QDate(2024, 2, 26), QDate(2024, 2, 12)}));
}

void TGAautoTest::pages_data()
{
    QTest::addColumn<QString>("site");
    QTest::addColumn<QString>("donnee");
    QTest::addColumn<QString>("page");
    const QString perso = "http://perso.a.fr/jean";
    QTest::newRow("path") << SITE << "/a?b=http://c.fr/d"
                          << "/a?b=http://c.fr/d";
    QTest::newRow("scheme") << SITE << "HTTPS://a.fr?b"
                            << "/?b";
    QTest::newRow("host") << SITE << "www.a.fr/b.html"
                          << "/b.html";
    QTest::newRow("not set") << SITE << "(not set)"
                             << "/(not set)";
    QTest::newRow("folder") << perso << "/Jean/a"
                            << "/a";
    QTest::newRow("folder alone") << perso << "perso.a.fr/jean"
                                  << "/";
    QTest::newRow("another folder") << perso << "/jeanne"
                                    << "/jeanne";
    QTest::newRow("long") << SITE << '/' + QString(1000, u'测') << '/' + QString(666, u'测');
}

void TGAautoTest::pages()
{
    QFETCH(QString, site);
    QFETCH(QString, donnee);
    QTEST(pageMesuree(site, donnee), "page");
}

void TGAautoTest::sommes()
{
    Banc banc;
    banc.lignes("UPDATE #profil_or SET idor = 55 WHERE idor = 53 AND idprofil = 1 RETURNING idor");
    banc.lignes("DELETE FROM #profil_or WHERE idor = 8 RETURNING idor");
    const SiteMesure site(*banc.base, sitesDesProjets(*banc.base).first(), QDate::currentDate());
    QString longue;
    while (longue.size() < 2000) // a text that no index can squeeze
        longue += QString::number(QRandomGenerator::global()->generate64(), 36);
    QList<LigneVisites> lignes{{"GOOGLE", longue + 'a', longue + 'a', {1, 1, 0.5}},
                               {"google", longue + 'b', longue + 'b', {2, 0, -2}},
                               {"bing", QString("\\N\t'测") + QChar(0), "/", {4, 0, 0}},
                               {"ask", "ailleurs", "/", {8, 2, 10}}};
    const int pourQuatre = compterEnonces([&] { QVERIFY(site.ecrireSemaine(*banc.base, lundi(1), lignes)); });
    const QString mesures = "nbvisits, nbgoalcompletionsall, nbtransactionrevenue";
    QCOMPARE(banc.valeur("SELECT concat_ws(' ', idorana, length(mc), " + mesures +
                         ") FROM #analytics_valormc JOIN #analytics_mcana USING (idmcana) ORDER BY idorana"),
             "8 5 4 0 0|55 2000 3 1 -1.5");
    QCOMPARE(banc.valeur("SELECT concat_ws(' ', length(urlana), " + mesures + ") FROM #analytics_valurl ORDER BY 1"),
             "1 12 2 10|2000 3 1 -1.5");
    QCOMPARE(banc.valeur("SELECT concat_ws(' ', idorana, nbvisits) FROM #analytics_valurlormc ORDER BY 1"), "55 3|8 4");
    QCOMPARE(banc.valeur("SELECT concat_ws(' ', " + mesures + ") FROM #analytics_valvisite"), "15 3 8.5");

    for (int i = 0; i < 1000; ++i)
        lignes.append({"google", QString::number(i), QString("/%1").arg(i), {1, 0, 0}});
    const int pourMille = compterEnonces([&] { QVERIFY(site.ecrireSemaine(*banc.base, lundi(1), lignes)); });
    QCOMPARE(pourMille, pourQuatre);

    // A week that can't be written whole leaves the one before.
    lignes = {2, {"ask", "", "/", {INT_MAX, 0, 0}}};
    QVERIFY_THROWS_EXCEPTION(ErreurSQL, site.ecrireSemaine(*banc.base, lundi(1), lignes));
    QCOMPARE(banc.valeur("SELECT nbvisits FROM #analytics_valvisite"), "1015");
}

void TGAautoTest::echecs()
{
    Banc banc;
    QCOMPARE(banc.executer(), "ok");
    banc.lignes("DELETE FROM commun.dernierrapport RETURNING 1");
    const QStringList attendu = banc.attendu();
    const auto ligne = [&](const QJsonValue &visites) {
        return [&, visites] {
            banc.truquer("/ga", [=](QJsonObject &page) {
                page = {{"totalResults", 1},
                        {"rows", QJsonArray{QJsonValue(QJsonArray{"google", "a", "/", visites, "0", "0.0"})}}};
            });
        };
    };
    const std::pair<const char *, std::function<void()>> PANNES[] = {
        {"User Rate Limit Exceeded", [&] { banc.monde.regles.quota = 5; }},
        {"illisible", [&] { banc.truquer("/ga", [](QJsonObject &page) {
                                page = {{"kind", "other"}};
                            }); }},
        {"illisible", [&] { banc.truquer("/ga", [](QJsonObject &page) { page.remove("rows"); }); }},
        {"illisible", ligne("beaucoup")},
        {"illisible", ligne(3)},
        {"ne répond pas", // the second page
         [&] {
             banc.google.alterer = [](const Demande &d, Reponse &r) { r.coupee = d.champ("start-index") == "41"; };
         }},
        {"ajoutez de nouveau le compte alice@essai.fr", [&] { ++banc.monde.regles.revocations; }},
        {"GOOGLE_APP_1", [] { Reglages::machine().effacer("GOOGLE_APP_1"); }},
    };
    for (const auto &[cause, provoquer] : PANNES) {
        banc.google.alterer = {};
        provoquer();
        const QString journal = banc.executer();
        QVERIFY2(journal.contains(cause) && journal.contains(SITE), qPrintable(journal));
        QCOMPARE(banc.visites(), attendu);
        QCOMPARE(banc.valeur("SELECT date - localtimestamp BETWEEN '50 min' AND '60 min' FROM commun.filecomplete "
                             "WHERE type = 'GA'"),
                 "t");
    }
    QCOMPARE(banc.valeur("SELECT count(*) FROM commun.dernierrapport"), "0");

    // The account is added anew; a view that is gone doesn't stop the other.
    banc.google.regler();
    banc.ajouterCompte();
    banc.cocher(MARCHE, "1004");
    banc.google.alterer = [](const Demande &demande, Reponse &reponse) {
        if (demande.champ("ids") == "ga:1001")
            reponse = GoogleEssai::erreur(400, "invalidParameter", "Unknown view");
    };
    QVERIFY(banc.executer().contains("Unknown view"));
    // An hour later only the site that failed is asked for.
    QVERIFY(banc.executer(false).contains("Unknown view"));
    QCOMPARE(banc.demandes("/data/ga"), 1);
    QCOMPARE(banc.valeur("SELECT count(*) FROM #analytics_recup GROUP BY idsite"), "48|48");
}

void TGAautoTest::coupeeEnRoute()
{
    Banc banc;
    banc.google.alterer = [](const Demande &demande, Reponse &reponse) {
        if (demande.champ("start-date") == lundi(10).toString(Qt::ISODate))
            reponse.delai = 3'600'000;
    };
    banc.lancer();
    QTRY_VERIFY_WITH_TIMEOUT(banc.semainesDemandees().contains(10), 60'000);
    QCOMPARE(ActionenCours_Progression(*banc.base, idsTacheServeur(TACHE_GA), Genre::GA, Etape::CRGA), 75);
    banc.travailleur.reset();
    QCOMPARE(banc.valeur("SELECT etape FROM commun.tache"), "CRGA");

    banc.google.alterer = {};
    QCOMPARE(banc.executer(), "ok");
    QCOMPARE(banc.semainesDemandees(), QList<qint64>({1, 10, 11, 12}));
    QCOMPARE(banc.visites(), banc.attendu());
}

void TGAautoTest::changementsEnRoute()
{
    Banc banc;
    semerProjetEssai(*banc.base);
    banc.google.alterer = [&](const Demande &, Reponse &) {
        if (banc.google.journal.size() == 4) {
            SupprimerProjet(*banc.base, 2);
            banc.cocher(MARCHE, "1004");
            banc.google.expirerTokens();
        }
        if (banc.google.journal.size() == 8)
            banc.lignes("SELECT pg_terminate_backend(pid) FROM pg_stat_activity "
                        "WHERE datname = current_database() AND pid <> pg_backend_pid()");
    };
    QCOMPARE(banc.executer(), "ok");
    QCOMPARE(banc.demandes("/token"), 2);
    QCOMPARE(banc.valeur("SELECT count(*) FROM #analytics_recup GROUP BY idsite"), "48|48");
    QCOMPARE(banc.valeur("SELECT date > localtimestamp FROM commun.filecomplete WHERE type = 'GA'"), "t");
}

QTEST_GUILESS_MAIN(TGAautoTest)
#include "TGAautoTest.moc"
