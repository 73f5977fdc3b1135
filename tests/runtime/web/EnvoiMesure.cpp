#include "platform/fichiers.h"
#include "tests/world/ServeurUtilisateur.h"

#include <QElapsedTimer>
#include <QRandomGenerator>
#include <QTest>

#include <sys/resource.h>

// A report of 20 MB, by mail and by FTP, against `curl -T`.
class EnvoiMesure : public QObject
{
    Q_OBJECT
private slots:
    void vingtMega_data();
    void vingtMega();
};

static long memoire() // the peak so far, in kilobytes
{
    rusage usage;
    getrusage(RUSAGE_SELF, &usage);
    return usage.ru_maxrss;
}

void EnvoiMesure::vingtMega_data()
{
    QTest::addColumn<QString>("genre");
    QTest::newRow("mail") << "smtp";
    QTest::newRow("FTP") << "ftp";
}

void EnvoiMesure::vingtMega()
{
    QFETCH(QString, genre);
    ServeurUtilisateur serveur(genre);
    const QString rapport = serveur.chemin("rapport.pdf"), message = serveur.chemin("message");
    {
        FichierRemplace brut(rapport), encode(message);
        for (int i = 0; i < 20 * 1024 * 1024 / 57; ++i) {
            quint32 hasard[15];
            QRandomGenerator::global()->fillRange(hasard);
            const QByteArray ligne(reinterpret_cast<char *>(hasard), 57);
            brut.ecrire(ligne);
            encode.ecrire(ligne.toBase64() + "\r\n");
        }
        brut.valider();
        encode.valider();
    }
    Mail mail;
    mail.de = mail.a = "poubelle@b.fr";
    mail.fichier = rapport;
    const CompteFTP compte = serveur.compteFTP();
    QStringList curl{"-s", "--noproxy", "*", QString("%1://127.0.0.1:%2/").arg(genre).arg(serveur.port())};
    if (genre == "smtp")
        curl += {"-T", message, "--mail-from", mail.de, "--mail-rcpt", mail.a};
    else
        curl += {"-T", rapport, "-u", compte.identifiant + ':' + compte.motDePasse};

    const long avant = memoire();
    qint64 etalon = LLONG_MAX, notre = LLONG_MAX;
    for (int tour = 0; tour < 3; ++tour) {
        QElapsedTimer temps;
        temps.start();
        QCOMPARE(QProcess::execute("curl", curl), 0);
        etalon = std::min(etalon, temps.restart());
        QVERIFY(genre == "smtp" ? ClientSMTP(serveur.compteSMTP()).envoyer(mail).reussie()
                                : TFtpObject(compte).Deposer(rapport, "notre.pdf"));
        notre = std::min(notre, temps.elapsed());
    }
    qInfo("%lld ms, curl %lld ms; %ld kB more", notre, etalon, memoire() - avant);
    QVERIFY(notre <= 2 * etalon);
    QVERIFY(memoire() - avant <= 20 * 1024);
}

QTEST_GUILESS_MAIN(EnvoiMesure)
#include "EnvoiMesure.moc"
