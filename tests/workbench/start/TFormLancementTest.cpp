#include "workbench/start/TFormLancement.h"

#include "controls/TZeltoButton.h"
#include "displaykit/Tpopupmessage.h"
#include "platform/Reglages.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "runtime/link/ServeurLien.h"
#include "workbench/start/TFrameUpdate.h"

#include <QSignalSpy>
#include <QTest>

// A task server that the tests hold in their hands; it sends its states to whoever says hello.
class TFormLancementTest : public QObject
{
    Q_OBJECT

private slots:
    void init();
    void cleanup();
    void serveurAbsent();
    void serveurMuet();
    void serveurIntrouvable();
    void serveurMortAvantDeRepondre();
    void serveurDUneAutreSuite();
    void fenetreImpossible();
    void lienPerdu();
    void echecDuDemarrage();
    void majAvantOuverture();

private:
    void ouvrirServeur()
    {
        serveur = std::make_unique<ServeurLien>(port, phrase(Phrase::Lien));
        serveur->traiter = [this](Lien &lien, int code, const QString &) {
            if (code == 1 && !muet)
                lien.envoyer(7, "-100#-100#" + etat);
        };
        serveur->ecouter();
    }
    void annoncer(const QString &texte)
    {
        etat = texte;
        for (Lien *lien : serveur->liens())
            lien->envoyer(7, "-100#-100#" + etat);
    }
    void preparer(bool demanderMAJ = false)
    {
        lancement =
            std::make_unique<TFormLancement>(*client, *maj, demanderMAJ, TFormLancement::Delais{50, 400, 100, 600});
        lancement->processusServeur = [this] {
            return (serveur || demarre) && !etranger ? QList{QCoreApplication::applicationPid()} : QList<qint64>();
        };
        lancement->lancerServeur = [this] {
            demarre = ++lances > mortsNes;
            if (demarre)
                QTimer::singleShot(100, this, [this] {
                    demarre = false;
                    ouvrirServeur();
                });
        };
        lancement->terminerServeur = [this] {
            ++arretes;
            QMetaObject::invokeMethod(
                this, [this] { serveur.reset(); }, Qt::BlockingQueuedConnection);
            muet = false;
        };
        lancement->ouvrirBaseSuite = [] { return nullptr; };
        pret = std::make_unique<QSignalSpy>(lancement.get(), &TFormLancement::pret);
        abandonne = std::make_unique<QSignalSpy>(lancement.get(), &TFormLancement::abandonne);
        lancement->show();
        lancement->demarrer();
    }
    bool montre(const QString &texte) const
    {
        for (const QLabel *label : lancement->findChildren<QLabel *>())
            if (label->text() == texte)
                return true;
        return false;
    }
    // The user clicks messages away: whoever shows one waits for that.
    void fermerMessages()
    {
        for (QWidget *fenetre : QApplication::topLevelWidgets())
            if (fenetre->isVisible() && qobject_cast<Tpopupmessage *>(fenetre)) {
                ++messages;
                Tpopupmessage::FermerTout();
                return;
            }
    }
    TFrameUpdate *liste() const { return lancement->findChild<TFrameUpdate *>(); }
    void refuserMAJ() const
    {
        for (TZeltoButton *bouton : liste()->findChildren<TZeltoButton *>())
            if (bouton->isEnabled()) // the other one is for downloads
                return bouton->click();
    }

    quint16 port = 0;
    QString etat;
    bool muet = false, demarre = false, etranger = false;
    int mortsNes = 0; // so many starts end at once
    int lances = 0, arretes = 0, messages = 0;
    QTimer clics;
    std::unique_ptr<ServeurLien> serveur;
    std::unique_ptr<TFormSlave> client;
    std::unique_ptr<ControleMAJ> maj;
    std::unique_ptr<TFormLancement> lancement;
    std::unique_ptr<QSignalSpy> pret, abandonne;
};

void TFormLancementTest::init()
{
    QTcpServer libre;
    QVERIFY(libre.listen(QHostAddress::LocalHost));
    port = libre.serverPort();
    etat.clear();
    muet = demarre = etranger = false;
    mortsNes = lances = arretes = messages = 0;
    clics.callOnTimeout(this, &TFormLancementTest::fermerMessages, Qt::UniqueConnection);
    clics.start(50);
    client = std::make_unique<TFormSlave>(port);
    maj = std::make_unique<ControleMAJ>();
}

void TFormLancementTest::cleanup()
{
    pret.reset();
    abandonne.reset();
    lancement.reset();
    maj.reset();
    client.reset();
    serveur.reset();
}

// An open port isn't "ready": only the empty state is.
void TFormLancementTest::serveurAbsent()
{
    etat = TexteBackOffice::demarrageBase();
    preparer();
    QTRY_VERIFY(montre(TexteBackOffice::demarrageBase()));
    QTest::qWait(700); // longer than any limit: an upgrade may take hours
    annoncer(TexteBackOffice::miseAJourCommun());
    QTRY_VERIFY(montre(TexteBackOffice::miseAJourCommun()));
    QCOMPARE(pret->size(), 0);
    annoncer("");
    QTRY_COMPARE(pret->size(), 1);
    QVERIFY(!lancement->isVisible());
    QCOMPARE(lances, 1);
    QCOMPARE(arretes, 0);
}

// It takes the connection and never answers: it is ended, and a new one started.
void TFormLancementTest::serveurMuet()
{
    muet = true;
    ouvrirServeur();
    preparer();
    QTRY_COMPARE(pret->size(), 1);
    QCOMPARE(arretes, 1);
    QCOMPARE(lances, 1);
}

void TFormLancementTest::serveurIntrouvable()
{
    mortsNes = 9;
    preparer();
    QTRY_COMPARE(abandonne->size(), 1);
    QCOMPARE(messages, 1);
    QCOMPARE(lances, 2);
}

void TFormLancementTest::serveurMortAvantDeRepondre()
{
    mortsNes = 1;
    preparer();
    QTRY_COMPARE(pret->size(), 1);
    QCOMPARE(lances, 2);
}

void TFormLancementTest::serveurDUneAutreSuite()
{
    etranger = true;
    ouvrirServeur(); // and ready
    preparer();
    QTRY_COMPARE(abandonne->size(), 1);
    QCOMPARE(pret->size(), 0);
    QCOMPARE(lances, 0);
}

void TFormLancementTest::fenetreImpossible()
{
    ouvrirServeur();
    preparer();
    connect(lancement.get(), &TFormLancement::pret, this, [] { throw Erreur("panne"); });
    QTRY_COMPARE(abandonne->size(), 1);
    QCOMPARE(messages, 1);
}

// Once the start is run again, the second time it ends.
void TFormLancementTest::lienPerdu()
{
    etat = "...";
    preparer();
    QTRY_VERIFY(montre("..."));
    serveur.reset();
    QTRY_COMPARE(lances, 2);
    QTRY_VERIFY(serveur && !serveur->liens().isEmpty() && montre("..."));
    QTest::qWait(100);
    serveur.reset();
    QTRY_COMPARE(abandonne->size(), 1);
    QCOMPARE(messages, 1);
    QCOMPARE(lances, 2);
}

void TFormLancementTest::echecDuDemarrage()
{
    etat = TexteBackOffice::serveurImpossible();
    preparer();
    QTRY_VERIFY(montre(TexteBackOffice::serveurImpossible()));
    annoncer("STOP");
    QTRY_VERIFY(liste()->isVisible());
    QVERIFY(montre(TexteBackOffice::serveurImpossible())); // the cause can still be read
    etat.clear();
    refuserMAJ();
    QTRY_COMPARE(pret->size(), 1);
}

// The service is asked once, or refusing the update would never end.
void TFormLancementTest::majAvantOuverture()
{
    int demandes = 0;
    QTcpServer service;
    QVERIFY(service.listen(QHostAddress::LocalHost));
    connect(&service, &QTcpServer::newConnection, this, [&] {
        QTcpSocket *appel = service.nextPendingConnection();
        connect(appel, &QTcpSocket::readyRead, appel, [&demandes, appel] {
            ++demandes;
            const QByteArray corps = R"({"maj": [["1","4.1","N","d","","2026-12-01","i","t"]]})";
            appel->write("HTTP/1.1 200 OK\r\nContent-Length: " + QByteArray::number(corps.size()) + "\r\n\r\n" + corps);
            appel->disconnectFromHost();
        });
    });
    Reglages::machine().ecrire("URLMAJ", QString("http://127.0.0.1:%1/").arg(service.serverPort()));
    preparer(true);
    QTRY_VERIFY(liste()->isVisible());
    QCOMPARE(pret->size(), 0);
    refuserMAJ();
    QTRY_COMPARE(pret->size(), 1);
    QCOMPARE(demandes, 1);
    QCOMPARE(int(maj->etat()), int(ControleMAJ::AUCUNE));
    Reglages::machine().effacer("URLMAJ");
}

QTEST_MAIN(TFormLancementTest)
#include "TFormLancementTest.moc"
