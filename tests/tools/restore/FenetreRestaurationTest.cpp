#include "controls/TZeltoButton.h"
#include "platform/dossiers.h"
#include "platform/fichiers.h"
#include "tools/restore/TFormExecutionRestaurationCompleteDataKRV.h"

#include <QLabel>
#include <QTest>

static constexpr int PATIENCE = 60'000;

class FenetreRestaurationTest : public QObject
{
    Q_OBJECT
private slots:
    void attendrePuisEchouer();
};

void FenetreRestaurationTest::attendrePuisEchouer()
{
    remplacerFichier(dossierReglages() + "vals.prm", "PGHOST=base.invalid\n"); // no server is made, and none is asked
    std::optional<InstanceUnique> atelier(std::in_place, "Korvel4", "essai");
    QVERIFY(atelier->prendre());
    QWidget hote;
    hote.show();
    TFormExecutionRestaurationCompleteDataKRV fenetre("/<b>absente.zsvc", false);
    fenetre.AfficherPleineZone(&hote);
    QVERIFY(!fenetre.bt_valider->isVisible());
    QTRY_VERIFY_WITH_TIMEOUT(fenetre.bt_valider->isVisible(), PATIENCE);
    QCOMPARE(fenetre.etat(), PopupOperation::AUCUN);
    QVERIFY(InstanceUnique("Korvel_back", "essai").prendre()); // it keeps no place while it waits for the other

    atelier.reset();
    fenetre.bt_valider->click();
    QTRY_COMPARE_WITH_TIMEOUT(fenetre.etat(), PopupOperation::ECHEC, PATIENCE);
    QVERIFY(fenetre.lb_etat->text().contains("Err-21"));
    QVERIFY(std::ranges::any_of(fenetre.findChildren<QLabel *>(), [](const QLabel *libelle) {
        return libelle->isVisible() && libelle->textFormat() == Qt::PlainText && libelle->text().contains("<b>absente");
    }));
    QVERIFY(InstanceUnique("Korvel4", "essai").prendre());
}

QTEST_MAIN(FenetreRestaurationTest)
#include "FenetreRestaurationTest.moc"
