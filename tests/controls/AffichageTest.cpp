#include "controls/TZeltoBTMultiple.h"
#include "controls/TZeltoTitreGraphique.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "platform/Textes.h"

#include <QPainter>
#include <QSignalSpy>
#include <QTest>

class AffichageTest : public QObject
{
    Q_OBJECT

    const QDateTime maintenant{QDate(2015, 6, 17), QTime(16, 0)};

private slots:
    void dates_data()
    {
        QTest::addColumn<QDateTime>("moment");
        QTest::addColumn<QString>("depuis");
        QTest::addColumn<QString>("relative");
        QTest::newRow("secondes") << maintenant.addSecs(-30) << "il y a 1 min."
                                  << "aujourd'hui à 15h59";
        QTest::newRow("minutes") << maintenant.addSecs(-130) << "il y a 2 min."
                                 << "aujourd'hui à 15h57";
        QTest::newRow("hier") << QDateTime(QDate(2015, 6, 16), QTime(21, 5)) << "il y a 18 h."
                              << "hier à 21h05";
        QTest::newRow("demain") << QDateTime(QDate(2015, 6, 18), QTime(9, 5)) << "il y a 17 h."
                                << "demain à 9h05";
        QTest::newRow("un jour") << maintenant.addDays(-1) << "il y a 1 jours"
                                 << "il y a 1 jour";
        QTest::newRow("après-demain") << QDateTime(QDate(2015, 6, 19), QTime(9, 0)) << "il y a 2 jours"
                                      << "dans 2 jours";
        QTest::newRow("jours") << maintenant.addDays(12) << "il y a 12 jours"
                               << "dans 12 jours";
        QTest::newRow("un mois") << maintenant.addDays(40) << "il y a 1 mois"
                                 << "dans 1 mois";
        QTest::newRow("un an") << maintenant.addMonths(-14) << "il y a 1 années"
                               << "il y a 1 année";
        QTest::newRow("années") << maintenant.addDays(1000) << "il y a 2 années"
                                << "dans 2 années";
    }
    void dates()
    {
        QFETCH(QDateTime, moment);
        QTEST(TexteDepuis(moment, maintenant), "depuis");
        QTEST(TexteDateRelative(moment, maintenant), "relative");
    }
    void anglais()
    {
        const auto retour = qScopeGuard([] { choisirLangue("fr-FR"); });
        choisirLangue("en-GB");
        QCOMPARE(TexteDateRelative(maintenant.addDays(-40), maintenant), "1 month ago");
        QCOMPARE(TexteDateRelative(maintenant.addDays(40), maintenant), "in 1 month");
        QCOMPARE(TexteDateRelative(maintenant.addDays(70), maintenant), "in 2 months");
        QCOMPARE(GrouperParTrois("-1234567.5"), "-1,234,567.5");
    }

    void nombres()
    {
        const std::pair<const char *, const char *> groupes[] = {
            {"123", "123"},   {"1234", "1 234"}, {"-1234567.8912", "-1 234 567.8912"},
            {"12 %", "12 %"}, {"", ""},          {"-", "-"}};
        for (const auto &[texte, attendu] : groupes)
            QCOMPARE(GrouperParTrois(QLatin1String(texte)), QLatin1String(attendu));
        const std::pair<const char *, double> lus[] = {{"1.5", 1.5},  {"1,5", 1.5}, {"-0.25", -0.25},
                                                       {"12abc", 12}, {"", 0},      {"-", 0}};
        for (const auto &[texte, attendu] : lus)
            QCOMPARE(LireNombre(QLatin1String(texte)), attendu);
        QCOMPARE(TexteNoteSur10(QString()), QStringLiteral("N.D"));
        QCOMPARE(TexteNoteSur10(QStringLiteral("-2")), QStringLiteral("Attente"));
        QCOMPARE(TexteNoteSur10(QStringLiteral("7")), QStringLiteral("7/10"));
    }

    void hauteurDesGrilles()
    {
        MesuresGrille m;
        m.hauteurZone = 300;
        m.haut = 10;
        m.largeur = m.largeurColonnes = 400;
        m.lignesEntete = 1;
        m.hauteurEntete = 24;
        m.lignes = 3;
        m.hauteurLigne = 20;
        HauteursGrille h = AjusterHauteurGrille(m);
        QCOMPARE(h.grille, 24 + 3 * 20);
        QCOMPARE(h.hautBas, 94);
        QCOMPARE(h.hauteurBas, 206);
        QCOMPARE(AjusterHauteurGrille(m, -1, true).grille, 24 + 11 * 20);
        // All rows don't fit: the bar to the right covers a column, so one comes below, too.
        m.lignes = 100;
        QCOMPARE(AjusterHauteurGrille(m).grille, 24 + 10 * 20 + 18);
        m.hauteurZone = 20;
        QVERIFY(AjusterHauteurGrille(m).grille >= 0);

        const int largeurs[] = {50, 60, 70};
        QCOMPARE(PlacerSurColonnes(15, largeurs, 1, 2).gauche, 64);
        QCOMPARE(PlacerSurColonnes(15, largeurs, 1, 2).largeur, 131);
    }

    void barre()
    {
        const auto peindre = [](double pourcent) {
            QImage image(102, 20, QImage::Format_RGB32);
            image.fill(Qt::green);
            QPainter toile(&image);
            DessinerBarreProgression(toile, QRect(0, 0, 102, 10), pourcent, true, false, QString());
            toile.end();
            return image;
        };
        const QImage moitie = peindre(50);
        QCOMPARE(moitie.pixel(50, 5), QColor(0x2e, 0x5b, 0x9c).rgb());
        QCOMPARE(moitie.pixel(51, 5), QColor(Qt::white).rgb());
        QCOMPARE(moitie.pixel(0, 5), QColor(0x25, 0x49, 0x7d).rgb());
        QCOMPARE(peindre(250), peindre(100));
        QCOMPARE(peindre(-5), peindre(0));
        QCOMPARE(peindre(250).pixel(50, 15), QColor(Qt::green).rgb());
    }

    void boutonMultiple()
    {
        TZeltoBTMultiple boutons({QStringLiteral("a"), QStringLiteral("b"), QStringLiteral("c")}, tbm_grand);
        boutons.resize(100, 50);
        QCOMPARE(boutons.height(), 36);
        QSignalSpy change(&boutons, &TZeltoBTMultiple::onchange);
        boutons.SetItemIndex(2);
        QVERIFY(change.isEmpty());
        // 33, 33 and 34 pixels
        const std::pair<int, int> places[] = {{0, 0}, {32, 0}, {33, 1}, {65, 1}, {66, 2}, {99, 2}, {98, 2}};
        for (const auto &[x, item] : places) {
            QTest::mouseClick(&boutons, Qt::LeftButton, {}, QPoint(x, 10));
            QCOMPARE(boutons.ItemIndex(), item);
        }
        QCOMPARE(change.size(), 7); // also when it was chosen already
    }

    void titre()
    {
        TZeltoTitreGraphique titre;
        QCOMPARE(titre.GetLargeur(), 40);
        titre.resize(300, 50);
        QCOMPARE(titre.height(), 36);
    }
};

QTEST_MAIN(AffichageTest)
#include "AffichageTest.moc"
