#include "displaykit/groups/PanneauGroupes.h"
#include "displaykit/tables/Grille.h"
#include "projects/example/ProjetExemple.h"
#include "tests/support/BaseDeTest.h"
#include "workbench/setup/PanneauMotsCles.h"
#include "workbench/setup/TFrameGestionGroupesURL.h"

#include <QLineEdit>
#include <QPlainTextEdit>
#include <QtTest>

// What the user waits for while he types.
class SaisieMesure : public QObject
{
    Q_OBJECT
private slots:
    void motsClesColles();
    void apercuDesPages();
};

template<class F>
static qint64 mesurer(const F &action)
{
    qint64 duree = std::numeric_limits<qint64>::max();
    for (int essai = 0; essai < 5; ++essai) {
        QElapsedTimer montre;
        montre.start();
        action();
        duree = std::min(duree, montre.nsecsElapsed());
    }
    return duree;
}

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
        return mesurer([&] {
            memo->clear();
            memo->insertPlainText(texte);
            if (panneau.NbMotsCles() != nombre)
                qFatal("not counted");
        });
    };
    const qint64 court = coller(10000), longue = coller(100000);
    qInfo("%lld ms, %lld ms", court / 1000000, longue / 1000000);
    QVERIFY2(longue <= 15 * court, qPrintable(QString("%1 > 15 * %2").arg(longue).arg(court)));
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
    const qint64 reference = mesurer([&] {
        trouves = 0;
        for (const QString &url : gestion.urls())
            trouves += url.contains("duit_77");
    });
    cadre.findChild<QLineEdit *>()->setText("*duit_77*");
    const qint64 duree = mesurer([&] { QMetaObject::invokeMethod(&cadre, "montrerApercu"); });
    QCOMPARE(apercu->nombreLignes(), trouves);
    qInfo("%lld us, contains %lld us", duree / 1000, reference / 1000);
    QVERIFY2(duree <= 3 * reference, qPrintable(QString("%1 > 3 * %2").arg(duree).arg(reference)));
}

QTEST_MAIN(SaisieMesure)
#include "SaisieMesure.moc"
