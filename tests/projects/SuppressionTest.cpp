#include "projects/suppression.h"
#include "projects/Analyse.h"
#include "projects/TGestionMail.h"
#include "projects/TGestionOptionProjet.h"
#include "projects/TGestionnaireParams.h"
#include "projects/example/ProjetExemple.h"
#include "tests/support/BaseDeTest.h"

#include <QtTest>

class SuppressionTest : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase();
    void rapport();
    void analyses();
    void auditSeul();
    void refus();
    void restes();
    void siteProprietaire();
    void compteMail();

private:
    // Rows of the project that name one of the reports.
    qint64 lignes(const QList<int> &rapports)
    {
        QStringList ids;
        for (int id : rapports)
            ids << QString::number(id);
        TZeltoQuery colonne = base->Open(
            {"essai", 1,
             "SELECT table_name, column_name FROM information_schema.columns WHERE column_name IN ('idrapport', 'idr') "
             "AND table_schema = '" +
                 schema + "'"});
        qint64 n = 0;
        while (colonne.suivante())
            n += base->nombre(QString("SELECT count(*) FROM %1.%2 WHERE %3 IN (%4)")
                                  .arg(schema, colonne.texte(0), colonne.texte(1), ids.join(',')));
        return n;
    }
    const AnalyseExemple &analyse(Genre genre) const
    {
        return *std::find_if(projet.analyses.begin(), projet.analyses.end(),
                             [genre](const AnalyseExemple &a) { return a.genre == genre; });
    }
    std::unique_ptr<BaseDeTest> base;
    ProjetSeme projet;
    QString schema;
};

void SuppressionTest::initTestCase()
{
    base = std::make_unique<BaseDeTest>();
    projet = semerProjet(*base, "un", {.motsCles = 5, .moteurs = 2, .rapports = 2});
    schema = "prj" + QString::number(projet.id);
}

void SuppressionTest::rapport()
{
    const AnalyseExemple &positions = analyse(Genre::POS);
    const int vieux = positions.rapports[0], recent = positions.rapports[1];
    const qint64 reste =
        base->nombre(QString("SELECT count(*) FROM %1.res_pos WHERE idrapport = %2").arg(schema).arg(recent));
    QVERIFY(reste > 0 && lignes({vieux}) > 0);
    EnregistrerParamRapportMaintenant(*base, "autresPoids", projet.id, positions.ids.profil, vieux);
    OptionsProjet_SupprimerRapport(*base, {projet.id, positions.ids.profil, vieux});
    QCOMPARE(lignes({vieux}), 0);
    QCOMPARE(base->nombre("SELECT sum(idr) FROM commun.parametredate WHERE nom = 'autresPoids'"), recent);
    QCOMPARE(base->nombre(QString("SELECT count(*) FROM %1.res_pos WHERE idrapport = %2").arg(schema).arg(recent)),
             reste);
}

void SuppressionTest::analyses()
{
    for (Genre genre : {Genre::POS, Genre::LEAD, Genre::NOT, Genre::PRES}) {
        const AnalyseExemple &a = analyse(genre);
        Analyse planifiee = Analyse_Charger(*base, a.ids);
        planifiee.programmation = Programmation::lire("107:30");
        Analyse_Enregistrer(*base, a.ids, planifiee);
        const QString planifies =
            QString("SELECT count(*) FROM commun.filecomplete WHERE idprojet = %1 AND idprofil = %2")
                .arg(projet.id)
                .arg(a.ids.profil);
        QVERIFY(base->nombre(planifies) > 100);
        OptionsProjet_SupprimerAnalyse(*base, a.ids);
        QCOMPARE(base->nombre(planifies), 0);
        QCOMPARE(lignes(a.rapports), 0);
        QCOMPARE(base->nombre(QString("SELECT count(*) FROM %1.profils WHERE id = %2").arg(schema).arg(a.ids.profil)),
                 0);
        OptionsProjet_SupprimerAnalyse(*base, a.ids); // gone already
    }
}

// The schema of analysis 12 begins like that of analysis 1.
void SuppressionTest::auditSeul()
{
    const IdsRapport audit = analyse(Genre::ANS).ids;
    const QString crawl = QString("cr%1-%2").arg(audit.projet).arg(audit.profil), voisin = crawl + "2";
    base->ExecSQL({"essai", 1, "CREATE SCHEMA \"" + voisin + "\""});
    OptionsProjet_SupprimerAnalyse(*base, audit);
    const QString existe = "SELECT count(*) FROM pg_namespace WHERE nspname = '%1'";
    QCOMPARE(base->nombre(existe.arg(crawl)), 0);
    QCOMPARE(base->nombre(existe.arg(voisin)), 1);
}

// What can't be emptied doesn't stop the rest; a report that can't go keeps its results.
void SuppressionTest::refus()
{
    base->ExecSQL({"essai", 1,
                   "INSERT INTO " + schema + ".rapports (id, idprofil) VALUES (900, 1); INSERT INTO " + schema +
                       ".res_pos (idrapport) VALUES (900); ALTER TABLE " + schema + ".res_noto RENAME TO absente"});
    base->ExecSQL({"essai", 1, "CREATE TABLE " + schema + ".garde (id integer)"});
    base->ExecSQL({"essai", 1,
                   "ALTER TABLE " + schema + ".rapports ADD UNIQUE (id); ALTER TABLE " + schema +
                       ".garde ADD FOREIGN KEY (id) REFERENCES " + schema + ".rapports (id); INSERT INTO " + schema +
                       ".garde VALUES (900)"});
    QVERIFY_THROWS_EXCEPTION(ErreurSQL, OptionsProjet_SupprimerRapport(*base, {projet.id, 1, 900}));
    const QString positions = "SELECT count(*) FROM " + schema + ".res_pos WHERE idrapport = 900";
    QCOMPARE(base->nombre(positions), 1);
    base->ExecSQL({"essai", 1, "DROP TABLE " + schema + ".garde"});
    OptionsProjet_SupprimerRapport(*base, {projet.id, 1, 900});
    QCOMPARE(base->nombre(positions), 0);
    QCOMPARE(base->nombre("SELECT count(*) FROM " + schema + ".rapports WHERE id = 900"), 0);
    base->ExecSQL({"essai", 1, "ALTER TABLE " + schema + ".absente RENAME TO res_noto"});
}

void SuppressionTest::restes()
{
    base->ExecSQL({"essai", 1,
                   "INSERT INTO " + schema + ".rapports (id) VALUES (901), (NULL); INSERT INTO " + schema +
                       ".res_notoanap (idr, idp) VALUES (901, 9001), (902, 9002); INSERT INTO " + schema +
                       ".res_lead (idrapport, urldet) VALUES (901, 9003); INSERT INTO " + schema +
                       ".res_pos (idrapport) VALUES (901), (902); INSERT INTO " + schema +
                       ".src_urldet (id, url) VALUES (9001, 'a.fr/1'), (9002, 'a.fr/2'), (9003, 'a.fr/3')"});
    OptionsProjet_NettoyerTables(*base, projet.id);
    QCOMPARE(lignes({901}), 3);
    QCOMPARE(lignes({902}), 0);
    QCOMPARE(base->nombre("SELECT sum(id) FROM " + schema + ".src_urldet WHERE id > 9000"), 9001 + 9003);
}

void SuppressionTest::siteProprietaire()
{
    TGestionOptionProjet options;
    options.Charger(*base, projet.id);
    QVERIFY(options.urls().size() > 1);
    const int autre = options.urls().last().id;
    QVERIFY(options.proprietaire() != autre);
    options.SetProprietaire(*base, autre);
    options.Charger(*base, projet.id);
    QCOMPARE(options.proprietaire(), autre);
}

void SuppressionTest::compteMail()
{
    TGestionMail compte;
    compte.Charger(*base);
    QCOMPARE(compte.port, "25");
    QVERIFY(!compte.EstConfigure());
    QCOMPARE(CompterComptesMail(*base), 0);
    QCOMPARE(ExpediteurParDefaut(*base), "");

    compte.hote = "smtp.exemple.fr";
    compte.expediteur = "moi@exemple.fr";
    compte.utilisateur = "domaine\\jean";
    compte.motDePasse = QString::fromUtf8("l'été \\ 密");
    compte.Enregistrer(*base);
    compte.Enregistrer(*base);
    QCOMPARE(CompterComptesMail(*base), 1);
    QCOMPARE(base->nombre("SELECT count(*) FROM commun.comptemail WHERE psd LIKE '%été%'"), 0);
    TGestionMail relu;
    relu.Charger(*base);
    QCOMPARE(relu.motDePasse, compte.motDePasse);
    QCOMPARE(relu.utilisateur, compte.utilisateur);
    QCOMPARE(ExpediteurParDefaut(*base), compte.expediteur);
}

QTEST_GUILESS_MAIN(SuppressionTest)
#include "SuppressionTest.moc"
