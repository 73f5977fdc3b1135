#include "runtime/chiffrement.h"
#include "platform/Erreur.h"
#include "runtime/UnitVarnokCrypto.h"

#include <QBuffer>
#include <QtTest>

class ChiffrementTest : public QObject
{
    Q_OBJECT
private slots:
    void revient_data();
    void revient();
    void refuse_data();
    void refuse();
    void chainesDunFichier();
    void fichierAbime_data();
    void fichierAbime();
};

void ChiffrementTest::revient_data()
{
    QTest::addColumn<QString>("texte");
    QTest::addColumn<int>("octets");
    QTest::newRow("empty") << "" << 8;
    QTest::newRow("seven bytes") << "1234567" << 8;
    QTest::newRow("eight bytes") << "12345678" << 16;
    QTest::newRow("accents") << "été 日本 été" << 24;
}

void ChiffrementTest::revient()
{
    QFETCH(QString, texte);
    const QString chiffre = ChiffrerTexte(texte, "clé");
    QTEST(int(QByteArray::fromBase64(chiffre.toLatin1()).size()), "octets");
    QCOMPARE(DechiffrerTexte(chiffre, "clé"), texte);
}

void ChiffrementTest::refuse_data()
{
    QTest::addColumn<QString>("texte");
    QTest::addColumn<QString>("message");
    const QString chiffre = ChiffrerTexte("0512#3#57", "clé");
    QTest::newRow("empty") << ""
                           << "Invalid file format";
    QTest::newRow("line break") << chiffre + "\n"
                                << "Invalid Base64 Character";
    QTest::newRow("cut short") << chiffre.first(12) << "Invalid file format";
    QTest::newRow("other phrase") << ChiffrerTexte("0512#3#57", "autre") << "Invalid file format";
    // A whole block in the last one's place: its eighth byte is no count.
    QTest::newRow("impossible count") << QString(Chiffre("clé").chiffrer("ABCDEFGH").first(8).toBase64())
                                      << "Invalid file format";
}

void ChiffrementTest::refuse()
{
    QFETCH(QString, texte);
    QFETCH(QString, message);
    try {
        DechiffrerTexte(texte, "clé");
        QFAIL("accepted");
    } catch (const Erreur &erreur) {
        QCOMPARE(erreur.texte(), message);
    }
}

void ChiffrementTest::chainesDunFichier()
{
    const QString longue = QString("été").repeated(3000);
    QBuffer fichier;
    fichier.open(QIODevice::ReadWrite);
    EcrireChaineFichier(fichier, CrypterChaine("", 7));
    EcrireChaineFichier(fichier, CrypterChaine(longue, 54321));
    QCOMPARE(CrypterChaine(QString(127, 'x'), 1).first(4), LongueurVersChiffres(127));
    QCOMPARE(LongueurVersChiffres(127), QString::fromUtf16(u"\0\0\1\0", 4));
    fichier.seek(0);
    QCOMPARE(DecrypterChaine(LireChaineFichier(fichier), 7), "");
    QCOMPARE(DecrypterChaine(LireChaineFichier(fichier), 54321), longue);
}

void ChiffrementTest::fichierAbime_data()
{
    QTest::addColumn<QByteArray>("octets");
    QTest::newRow("ends in its digits") << QByteArray("\0\0\0", 3);
    QTest::newRow("announces 2 million characters") << QByteArray("\1\0\0\0\0\0\0\0xx", 10);
    QTest::newRow("no digit") << QByteArray("\0\0\0\0\0\0\x7f\0xx", 10);
}

void ChiffrementTest::fichierAbime()
{
    QFETCH(QByteArray, octets);
    QBuffer fichier(&octets);
    fichier.open(QIODevice::ReadOnly);
    QVERIFY_THROWS_EXCEPTION(Erreur, LireChaineFichier(fichier));
}

QTEST_GUILESS_MAIN(ChiffrementTest)
#include "ChiffrementTest.moc"
