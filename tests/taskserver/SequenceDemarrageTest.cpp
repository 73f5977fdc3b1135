#include "taskserver/SequenceDemarrage.h"

#include "platform/Erreur.h"
#include "resources/texts/VariableTexteCommunes.h"

#include <QSignalSpy>
#include <QTest>

class SequenceDemarrageTest : public QObject
{
    Q_OBJECT

private slots:
    void echecPuisReprise();
};

void SequenceDemarrageTest::echecPuisReprise()
{
    const auto PRINCIPAL = EtapeDemarrage::PRINCIPAL, TRAVAIL = EtapeDemarrage::TRAVAIL;
    QStringList faites;
    bool panne = true;
    const auto noter = [&](const char *nom) {
        const bool principal = QThread::currentThread() == thread();
        faites << QString(nom) + (principal ? "" : " (travail)");
    };
    SequenceDemarrage sequence({
        {TexteBackOffice::initialisation(), PRINCIPAL, "hub", [&] { noter("hub"); }},
        {TexteBackOffice::demarrageBase(), TRAVAIL, "serveur",
         [&] {
             noter("serveur");
             if (panne)
                 throw Erreur("essai");
         },
         TexteBackOffice::serveurImpossible()},
        {TexteBackOffice::demarrageBase(), TRAVAIL, "connexion", [&] { noter("connexion"); }},
        {TexteBackOffice::miseAJourCommun(), PRINCIPAL, "schema", [&] { noter("schema"); }},
        {QString(), PRINCIPAL, "horloges", [&] { noter("horloges"); }},
    });
    QStringList etats;
    connect(&sequence, &SequenceDemarrage::etat, [&](const QString &texte) { etats << texte; });

    sequence.lancer();
    QTRY_VERIFY(sequence.aEchoue());
    QCOMPARE(faites, (QStringList{"hub", "serveur (travail)"}));
    QCOMPARE(etats, (QStringList{TexteBackOffice::initialisation(), TexteBackOffice::demarrageBase(),
                                 TexteBackOffice::serveurImpossible() + "\nessai", "STOP"}));

    panne = false;
    faites.clear();
    etats.clear();
    sequence.reprendre();
    QVERIFY(!sequence.aEchoue());
    QTRY_COMPARE(faites, (QStringList{"serveur (travail)", "connexion (travail)", "schema", "horloges"}));
    QCOMPARE(etats, (QStringList{TexteBackOffice::demarrageBase(), TexteBackOffice::miseAJourCommun(), ""}));
}

QTEST_MAIN(SequenceDemarrageTest)
#include "SequenceDemarrageTest.moc"
