#include "runtime/UnitVarnokCrypto.h"

#include "platform/Erreur.h"

#include <QtEndian>

static const int BASE = 127, CHIFFRES = 4;

static QString brouiller(QString texte, quint16 cle, bool crypter)
{
    for (QChar &c : texte) {
        const quint16 entree = c.unicode(), sortie = entree ^ (cle >> 8);
        cle = quint16((cle + (crypter ? sortie : entree)) * 52845u + 22719u);
        c = QChar(sortie);
    }
    return texte;
}

QString CrypterChaine(const QString &texte, quint16 cle)
{
    return LongueurVersChiffres(texte.size()) + brouiller(texte, cle, true);
}

QString DecrypterChaine(const QString &brouille, quint16 cle)
{
    return brouiller(brouille, cle, false);
}

QString LongueurVersChiffres(qsizetype longueur)
{
    QString chiffres(CHIFFRES, QChar(0));
    for (int i = CHIFFRES; i-- > 0; longueur /= BASE)
        chiffres[i] = QChar(quint16(longueur % BASE));
    if (longueur)
        throw Erreur("Chaîne trop longue");
    return chiffres;
}

static QString lireMots(QIODevice &fichier, qsizetype nombre)
{
    const qsizetype octets = nombre * 2;
    if (fichier.bytesAvailable() < octets)
        throw Erreur("Fichier de chaînes incomplet");
    const QByteArray lus = fichier.read(octets);
    if (lus.size() != octets)
        throw Erreur("Fichier de chaînes illisible : " + fichier.errorString());
    QString texte(nombre, Qt::Uninitialized);
    qFromLittleEndian<quint16>(lus.data(), nombre, texte.data());
    return texte;
}

qsizetype LireLongueurChaine(QIODevice &fichier)
{
    qsizetype longueur = 0;
    for (QChar c : lireMots(fichier, CHIFFRES)) {
        if (c.unicode() >= BASE)
            throw Erreur("Fichier de chaînes abîmé");
        longueur = longueur * BASE + c.unicode();
    }
    return longueur;
}

QString LireChaineFichier(QIODevice &fichier)
{
    return lireMots(fichier, LireLongueurChaine(fichier));
}

void EcrireChaineFichier(QIODevice &fichier, const QString &texte)
{
    QByteArray octets(texte.size() * 2, Qt::Uninitialized);
    qToLittleEndian<quint16>(texte.data(), texte.size(), octets.data());
    if (fichier.write(octets) != octets.size())
        throw Erreur("Écriture du fichier de chaînes impossible : " + fichier.errorString());
}
