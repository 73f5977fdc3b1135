#include "results/positions/TEvoPos.h"

#include "projects/example/ProjetExemple.h"
#include "projects/suppression.h"
#include "results/positions/RapportPositions.h"
#include "results/positions/TGAPEvoMC.h"
#include "results/positions/TGAPInfoAnalytics.h"
#include "tests/results/positions/SourceComptee.h"
#include "tests/support/BaseDeTest.h"

#include <QtTest>

static const QDateTime MAINTENANT(QDate(2019, 1, 10), QTime(9, 0));

class TEvoPosTest : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase();
    void cleanupTestCase() { base.reset(); }
    void comparaison();
    void apresUnEchec();
    void premierRapport();
    void enCours();
    void rapportDisparu();
    void analytics();
    void analyticsSansReleve();
    void analyticsPerdues();
    void memesEnonces();

private:
    TEvoPos charger(const ProjetSeme &seme, int rapport, bool complet = true)
    {
        const auto charge = RapportPositions::charger(*base, {seme.id, 1, rapport}, complet, "Tous");
        TEvoPos evolution = charge->comparables;
        evolution.Charger(*base, charge->dataset, evolution.rapports.first().id, !complet);
        return evolution;
    }
    TGAPInfoAnalytics trafic(const ProjetSeme &seme, int semaines, const TEvoPos &evolution)
    {
        const auto charge = RapportPositions::charger(*base, {seme.id, 1, evolution.idRapport}, true, "Tous");
        return {*base, charge->dataset, semaines, evolution};
    }
    static const TUneEvoPos *ligne(const TEvoPos &evolution, int idor, const QString &motCle)
    {
        for (const TUneEvoPos &l : evolution.lignes)
            if (l.propr && l.idor == idor && l.motCle == motCle)
                return &l;
        return nullptr;
    }
    std::unique_ptr<BaseDeTest> base;
    ProjetSeme projet;
};

void TEvoPosTest::initTestCase()
{
    base = std::make_unique<BaseDeTest>();
    projet = semerProjet(*base, "Essai", {}, MAINTENANT);
}

void TEvoPosTest::comparaison()
{
    const TEvoPos evolution = charger(projet, 3);
    QCOMPARE(evolution.rapports.size(), 2);
    QCOMPARE(evolution.rapports.first().id, 2);
    QCOMPARE(evolution.lignes.size(), 3 * 10 * 3); // unranked ones too

    const TUneEvoPos *recul = ligne(evolution, 53, "vélo à 50%");
    QVERIFY(recul);
    QCOMPARE(recul->posact, 11);
    QCOMPARE(recul->posprec, 5);
    QCOMPARE(recul->meilleur, 2);
    QCOMPARE(recul->dateMeilleur, MAINTENANT.date().addDays(-29));
    QCOMPARE(recul->url, "http://www.atelier-velo.example");
    // Two pages of one site: the better one counts.
    QCOMPARE(ligne(evolution, 53, "vélo électrique")->posprec, 2);
    // A site that was never found has a row; a request that failed says so.
    QCOMPARE(ligne(evolution, 53, "antivol U")->meilleur, 0);
    const TUneEvoPos *echec = ligne(evolution, 7, "casque <b>enfant</b>");
    QCOMPARE(echec->etat, "ER");
    QCOMPARE(echec->posprec, 6);
    QCOMPARE(echec->posact, 0);
    QVERIFY(!echec->rang().variation());
    QCOMPARE(ligne(evolution, 53, "casque <b>enfant</b>")->rang().variation(), PositionDisparue);
    QCOMPARE(recul->rang().variation(), -6);

    // The pair is kept; another one takes its place.
    QCOMPARE(base->nombre("SELECT idrapportprec FROM prj1.cache_meilposprec WHERE idrapport = 3"), 2);
    base->ExecSQL({"essai", 1, "UPDATE prj1.cache_meilpos SET posact = 77"});
    QCOMPARE(ligne(charger(projet, 3), 53, "antivol U")->posact, 77);
    TEvoPos autre = evolution;
    const auto charge = RapportPositions::charger(*base, {1, 1, 3}, true, "Tous");
    autre.Charger(*base, charge->dataset, 1, false);
    QCOMPARE(ligne(autre, 53, "vélo électrique")->posprec, 3);
    QCOMPARE(base->nombre("SELECT count(*) FROM prj1.cache_meilposprec"), 1);
}

// What comes back after a failed request isn't new.
void TEvoPosTest::apresUnEchec()
{
    const ProjetSeme seme = semerProjet(*base, "Echec", {}, MAINTENANT);
    base->ExecSQL({"essai", 1,
                   QString("INSERT INTO prj%1.reqlisting (idr, idor, idmc, etat) SELECT 2, 53, id, 'ER' FROM prj%1.mc;"
                           "DELETE FROM prj%1.res_pos WHERE idrapport = 2 AND idor = 53")
                       .arg(seme.id)});
    const TEvoPos evolution = charger(seme, 3);
    QVERIFY(!ligne(evolution, 53, "vélo électrique")->rang().variation());
    QCOMPARE(ligne(evolution, 7, "vélo électrique")->rang().variation(), 1);
}

void TEvoPosTest::premierRapport()
{
    const TEvoPos evolution = charger(projet, 1);
    QVERIFY(evolution.sansPrecedent());
    QCOMPARE(ligne(evolution, 53, "vélo électrique")->posact, 3);
}

// While it is collected, each load works the rows out anew and leaves nothing behind.
void TEvoPosTest::enCours()
{
    const ProjetSeme seme = semerProjet(*base, "Encore", {0, 0, 0, 0, true}, MAINTENANT);
    const int rapport = base->nombre(QString("SELECT max(id) FROM prj%1.rapports WHERE idprofil = 1").arg(seme.id));
    const TEvoPos evolution = charger(seme, rapport, false);
    QCOMPARE(evolution.rapports.size(), 3);
    QSet<QString> etats;
    for (const TUneEvoPos &l : evolution.lignes)
        etats << l.etat;
    QCOMPARE(etats, (QSet<QString>{"FI", "AT"}));
    QCOMPARE(base->nombre(QString("SELECT count(*) FROM prj%1.cache_meilpos").arg(seme.id)), 0);
    QCOMPARE(base->nombre(QString("SELECT count(*) FROM prj%1.cache_meilposprec").arg(seme.id)), 0);
}

void TEvoPosTest::rapportDisparu()
{
    QVERIFY_THROWS_EXCEPTION(Erreur, RapportPositions::charger(*base, {1, 1, 999}, true, "Tous"));

    // Deleted while it is shown: no empty table for another comparison.
    const ProjetSeme seme = semerProjet(*base, "Disparu", {}, MAINTENANT);
    const IdsRapport ids{seme.id, 1, 3};
    const auto charge = RapportPositions::charger(*base, ids, true, "Tous");
    TEvoPos evolution = charge->comparables;
    Rapport_Supprimer(*base, {seme.id, 1, 2});
    QVERIFY_THROWS_EXCEPTION(Erreur, evolution.Charger(*base, charge->dataset, 2, false));
    evolution.Charger(*base, charge->dataset, 1, false);
    Rapport_Supprimer(*base, ids);
    QVERIFY_THROWS_EXCEPTION(Erreur, evolution.Charger(*base, charge->dataset, 1, false));
}

void TEvoPosTest::analytics()
{
    // The report's own week isn't retrieved yet: the one before it counts.
    const TEvoPos evolution = charger(projet, 3);
    const int place = ligne(evolution, 53, "vélo électrique") - evolution.lignes.data();
    const TGAPInfoAnalytics semaine = trafic(projet, 1, evolution);
    QVERIFY(semaine.aDesValeurs && semaine.aDesDonnees(1) && !semaine.aDesDonnees(2));
    QCOMPARE(semaine.dateDebut, QDate(2018, 12, 31));
    QCOMPARE(semaine.dateFin, QDate(2019, 1, 6));
    // Two Analytics keywords stand for one of the project.
    QCOMPARE(semaine.valeurs[place]->nbVisites, 144 + 18);
    QCOMPARE(semaine.valeurs[place]->nbObjectifs, 5);
    QCOMPARE(semaine.valeurs[place]->chiffreAffaires, 216.0);
    // The sum covers the days that are shown and no week more.
    const TGAPInfoAnalytics mois = trafic(projet, 3, evolution);
    QCOMPARE(mois.dateDebut, QDate(2018, 12, 17));
    QCOMPARE(mois.valeurs[place]->nbVisites, 144 + 144 + 120 + 18 + 18 + 15);

    const QList<TGAUneEvoMC> semaines = TGAPEvoMC(*base, 1, 53, evolution.lignes[place].idmc, 1);
    QCOMPARE(semaines.size(), 13);
    QCOMPARE(semaines.last().dateDebut, QDate(2018, 12, 31));
    QCOMPARE(semaines.last().valeur(MesureAnalytics::ChiffreAffaires), 216.0);
    QVERIFY(TGAPEvoMC(*base, 1, 7, evolution.lignes[place].idmc, 2).isEmpty());
}

void TEvoPosTest::analyticsSansReleve()
{
    const ProjetSeme seme = semerProjet(*base, "Sans visites", {}, MAINTENANT);
    base->ExecSQL({"essai", 1, QString("DELETE FROM prj%1.analytics_recup").arg(seme.id)});
    const TEvoPos evolution = charger(seme, 3);
    const TGAPInfoAnalytics rien = trafic(seme, 1, evolution);
    QVERIFY(!rien.aDesValeurs);
    QCOMPARE(rien.valeurs.size(), evolution.lignes.size());
    QCOMPARE(rien.dateDebut, QDate(2019, 1, 7)); // the report's own week
    QCOMPARE(rien.dateFin, QDate(2019, 1, 13));
}

// The client took the access to one site back, a year or two weeks ago: its last figures aren't those of the period
// shown, and the other site keeps all its weeks.
void TEvoPosTest::analyticsPerdues()
{
    const ProjetSeme seme = semerProjet(*base, "Accès retiré", {}, MAINTENANT);
    const TEvoPos evolution = charger(seme, 3);
    const int place = ligne(evolution, 53, "vélo électrique") - evolution.lignes.data();
    for (const char *lundi : {"2018-01-01", "2018-12-17"}) {
        base->ExecSQL({"essai", 1,
                       QString("INSERT INTO prj%1.analytics_recup (datestart, dateend, type, idsite) "
                               "VALUES ('%2', '%2'::date + 6, 1, 2)")
                           .arg(seme.id)
                           .arg(lundi)});
        const TGAPInfoAnalytics mois = trafic(seme, 3, evolution);
        QVERIFY(mois.aDesDonnees(1) && !mois.aDesDonnees(2));
        QCOMPARE(mois.valeurs[place]->nbVisites, 144 + 144 + 120 + 18 + 18 + 15);
    }
}

void TEvoPosTest::memesEnonces()
{
    const ProjetSeme grand = semerProjet(*base, "Grand", {60, 0, 0, 2, false}, MAINTENANT);
    for (int i = 0; i < 18; ++i)
        base->ExecSQL({"essai", 1,
                       QString("WITH G AS (INSERT INTO prj%1.groupemc (nomgroupe) VALUES ('groupe %2') RETURNING id) "
                               "INSERT INTO prj%1.groupemc_detail SELECT G.id, M.id FROM G, prj%1.mc M")
                           .arg(grand.id)
                           .arg(i)});
    int nombres[2];
    for (int i = 0; i < 2; ++i) {
        SourceComptee comptee(base->params());
        const int id = i ? grand.id : projet.id;
        const auto charge = RapportPositions::charger(comptee, {id, 1, i ? 2 : 3}, true, "Tous");
        QCOMPARE(charge->groupesMC.groupes().size(), i ? 20 : 2);
        nombres[i] = comptee.nombre;
    }
    QCOMPARE(nombres[1], nombres[0]);
}

QTEST_GUILESS_MAIN(TEvoPosTest)
#include "TEvoPosTest.moc"
