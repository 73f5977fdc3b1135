#include "runtime/link/ServeurLien.h"

#include "platform/Erreur.h"

#include <QSignalSpy>
#include <QTest>

#include <sys/fsuid.h>
#include <unistd.h>

static const QString CLE = "essai";

class LienTest : public QObject
{
    Q_OBJECT

private slots:
    void init();
    void cleanup();
    void accueilEtLignes();
    void unMessageApresLAutre();
    void messageQuiEchoue();
    void refus_data();
    void refus();
    void autreUtilisateur();
    void portOccupe();
    void champs();

private:
    struct Client
    {
        explicit Client(quint16 port) : socket(new QTcpSocket), lien(socket, FormatLien::client(CLE))
        {
            lien.traiter = [this](int code, const QString &texte) { recus << QString::number(code) + ':' + texte; };
            socket->connectToHost(QHostAddress::LocalHost, port);
        }
        QTcpSocket *socket;
        Lien lien;
        QStringList recus;
    };

    std::unique_ptr<ServeurLien> serveur;
    QStringList recus;
};

void LienTest::init()
{
    recus.clear();
    serveur = std::make_unique<ServeurLien>(0, CLE);
    serveur->traiter = [this](Lien &lien, int code, const QString &texte) {
        recus << QString::number(code) + ':' + texte;
        lien.envoyer(code + 1, texte);
    };
    serveur->ecouter();
}

void LienTest::cleanup()
{
    serveur.reset();
}

// The client takes its lines as they come: in pieces, or several at once.
void LienTest::accueilEtLignes()
{
    QTcpServer brut;
    QVERIFY(brut.listen(QHostAddress::LocalHost));
    Client client(brut.serverPort());
    QVERIFY(brut.waitForNewConnection(5000));
    QTcpSocket *autre = brut.nextPendingConnection();
    const FormatLien format = FormatLien::serveur(CLE);
    const QByteArray ligne = format.ligne(5, "12#3#57");
    QCOMPARE(ligne.size(), 24 + 3); // nine bytes take two blocks
    autre->write("00000\t\r\n0000\t\r\n" + ligne.left(10));
    autre->flush();
    QTRY_COMPARE(client.recus, QStringList{"0:"}); // the greeting is passed over, "0000" is unreadable
    autre->write(ligne.mid(10) + format.ligne(13, "2").chopped(2) + format.ligne(13, "é#3"));
    autre->flush();
    QTRY_COMPARE(client.recus, (QStringList{"0:", "5:12#3#57", "13:2", "13:é#3"}));
}

// A handler that runs an event loop keeps the later messages waiting, not lost and not inside its own.
void LienTest::unMessageApresLAutre()
{
    QStringList deroule;
    serveur->traiter = [&](Lien &, int code, const QString &) {
        deroule << QString("debut %1").arg(code);
        if (code == 1)
            QTest::qWait(200);
        deroule << QString("fin %1").arg(code);
    };
    Client client(serveur->port());
    QTRY_VERIFY(client.lien.ouvert());
    client.lien.envoyer(1);
    QTimer::singleShot(50, &client.lien, [&] {
        client.lien.envoyer(2);
        client.lien.envoyer(3);
    });
    QTRY_COMPARE(deroule, (QStringList{"debut 1", "fin 1", "debut 2", "fin 2", "debut 3", "fin 3"}));
}

void LienTest::messageQuiEchoue()
{
    serveur->traiter = [this](Lien &, int code, const QString &texte) {
        recus << texte;
        if (code == 1)
            throw Erreur("essai");
    };
    Client client(serveur->port());
    QTRY_VERIFY(client.lien.ouvert());
    client.lien.envoyer(1, "a");
    client.lien.envoyer(2, "b");
    QTRY_COMPARE(recus, (QStringList{"a", "b"}));
}

void LienTest::refus_data()
{
    QTest::addColumn<QByteArray>("ligne");
    QTest::newRow("plain text") << QByteArray("bonjour\r\n");
    QTest::newRow("greeting") << QByteArray("00000\r\n");
    QTest::newRow("other key") << FormatLien::client("autre").ligne(4, {});
    QTest::newRow("no number") << (ChiffrerTexte("xx", CLE).toLatin1() + "\r\n");
    QTest::newRow("too long") << QByteArray(60'001, 'A');
}

// Whoever sends something unreadable is shut out; the others are served.
void LienTest::refus()
{
    QFETCH(QByteArray, ligne);
    Client bon(serveur->port()), mauvais(serveur->port());
    QTRY_VERIFY(bon.lien.ouvert() && mauvais.lien.ouvert());
    mauvais.socket->write(ligne);
    QTRY_VERIFY(!mauvais.lien.ouvert());
    QCOMPARE(recus, QStringList());
    bon.lien.envoyer(4, "x");
    QTRY_COMPARE(bon.recus, QStringList{"5:x"});
    QCOMPARE(serveur->liens().size(), 1);
}

void LienTest::portOccupe()
{
    QTcpServer occupant;
    QVERIFY(occupant.listen(QHostAddress::LocalHost));
    const quint16 port = occupant.serverPort();
    ServeurLien tardif(port, CLE);
    tardif.ecouter();
    QCOMPARE(tardif.port(), quint16(0));
    occupant.close();
    QTRY_COMPARE(tardif.port(), port);
}

void LienTest::champs()
{
    const ChampsLien c("12#-100#a#b", 3);
    QCOMPARE(c.entier(1), -100);
    QCOMPARE(c.texte(2), "a#b");
    QCOMPARE(ChampsLien("12", 3).texte(2), "");
    QVERIFY_THROWS_EXCEPTION(Erreur, c.entier(2));
}

void LienTest::autreUtilisateur()
{
    if (::geteuid() != 0)
        QSKIP("Only root can make a socket for another user.");
    const auto pourUnAutre = [](const std::function<void()> &creer) {
        ::setfsuid(65534);
        creer();
        ::setfsuid(0);
    };
    for (const bool reste : {true, false}) { // one that is gone at once leaves a socket that looks like root's
        QTcpSocket client;
        pourUnAutre([&] { client.bind(QHostAddress::LocalHost); });
        client.connectToHost(QHostAddress::LocalHost, serveur->port());
        QVERIFY(client.waitForConnected());
        client.write(FormatLien::client(CLE).ligne(11, {}));
        client.flush();
        if (!reste)
            client.close();
        QTRY_COMPARE(client.state(), QAbstractSocket::UnconnectedState);
    }
    Client mien(serveur->port());
    QTRY_VERIFY(mien.lien.ouvert());
    mien.lien.envoyer(4);
    QTRY_COMPARE(recus, QStringList{"4:"});

    QTcpServer etranger;
    pourUnAutre([&] { etranger.listen(QHostAddress::LocalHost); });
    Client client(etranger.serverPort());
    QSignalSpy ferme(&client.lien, &Lien::ferme);
    QTRY_COMPARE(ferme.size(), 1);
}

QTEST_GUILESS_MAIN(LienTest)
#include "LienTest.moc"
