#include "displaykit/groups/PanneauGroupes.h"
#include "displaykit/tables/Grille.h"
#include "projects/example/ProjetExemple.h"
#include "tests/results/positions/mesures.h"
#include "workbench/setup/PanneauMotsCles.h"
#include "workbench/setup/TFrameGestionGroupesURL.h"

#include <QLineEdit>
#include <QPlainTextEdit>

// What the user waits for while he types.
class SaisieMesure : public QObject
{
    Q_OBJECT
private slots:
    void motsClesColles();
    void apercuDesPages();
};

void SaisieMesure::motsClesColles()
{
    PanneauMotsCles panneau;
    panneau.resize(400, 500);
    panneau.show();
    auto *memo = panneau.findChild<QPlainTextEdit *>();
    const auto coller = [&](int nombre) {
        QStringList lignes;
        for (int i = 0; i < nombre; ++i)
            lignes << QString("mot clé %1;%2").arg(i).arg(i % 200);
        const QString texte = lignes.join('\n');
        return calcul([&] {
            memo->clear();
            memo->insertPlainText(texte);
            if (panneau.NbMotsCles() != nombre)
                qFatal("not counted");
        });
    };
    const double court = coller(10000), longue = coller(100000);
    qInfo("%.0f ms, %.0f ms", court, longue);
    QVERIFY(longue <= 15 * court);
}

void SaisieMesure::apercuDesPages()
{
    const auto base = std::make_shared<BaseDeTest>();
    const int projet = semerProjet(*base, "un").id;
    base->ExecSQL({"essai", 1,
                   QString("WITH r AS (SELECT * FROM prj%1.res_pos LIMIT 1) INSERT INTO prj%1.res_pos (idrapport, "
                           "position, idor, idmc, idurl, urldet) SELECT r.idrapport, 99, r.idor, r.idmc, (SELECT id "
                           "FROM prj%1.url WHERE propr), 'http://www.atelier-velo.example/rubrique/produit_' || n || "
                           "'.html' FROM r, generate_series(1, 100000) n")
                       .arg(projet)});
    const TGestionGroupesURL gestion(*base, projet, true);
    QVERIFY(gestion.urls().size() >= 100000);
    TFrameGestionGroupesURL cadre(base);
    cadre.resize(800, 500);
    cadre.show();
    cadre.Charger(gestion);
    auto *groupes = cadre.findChild<PanneauGroupes *>();
    groupes->Remplir({{gestion.groupes().first().id, "un"}}, gestion.groupes().first().id);
    emit groupes->choisi(gestion.groupes().first().id);

    const Grille *apercu = cadre.findChild<Grille *>();
    qsizetype trouves = 0;
    const double reference = calcul([&] {
        trouves = 0;
        for (const QString &url : gestion.urls())
            trouves += url.contains("duit_77");
    });
    cadre.findChild<QLineEdit *>()->setText("*duit_77*");
    const double notre = calcul([&] { QMetaObject::invokeMethod(&cadre, "montrerApercu"); });
    QCOMPARE(apercu->nombreLignes(), trouves);
    qInfo("%.1f ms, contains %.1f ms", notre, reference);
    QVERIFY(notre <= 3 * reference);
}

QTEST_MAIN(SaisieMesure)
#include "SaisieMesure.moc"
