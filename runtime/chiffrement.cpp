#include "runtime/chiffrement.h"

#include "platform/Erreur.h"

#include "phrases.inc"

#include <QCryptographicHash>
#include <QStringDecoder>

#include <openssl/crypto.h>
#include <openssl/evp.h>

#include <memory>

static const int BLOC = 8;

// At exit OpenSSL would free what a worker may still need: its thread ends a moment after it was waited for.
[[maybe_unused]] static const int sansMenage = OPENSSL_init_crypto(OPENSSL_INIT_NO_ATEXIT, nullptr);

QString phrase(Phrase usage)
{
    return QString::fromUtf8(PHRASES[int(usage)]);
}

// Single DES is not in OpenSSL's default provider; triple DES with three equal keys gives the same bytes.
static QByteArray passer(const QByteArray &cle, const QByteArray &octets, bool chiffrer)
{
    static EVP_CIPHER *const des = EVP_CIPHER_fetch(nullptr, "DES-EDE3-ECB", nullptr);
    std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX *)> contexte(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    QByteArray resultat(octets.size(), Qt::Uninitialized);
    int ecrits = 0;
    if (!EVP_CipherInit_ex2(contexte.get(), des, reinterpret_cast<const uchar *>(cle.data()), nullptr, chiffrer,
                            nullptr) ||
        !EVP_CIPHER_CTX_set_padding(contexte.get(), 0) ||
        !EVP_CipherUpdate(contexte.get(), reinterpret_cast<uchar *>(resultat.data()), &ecrits,
                          reinterpret_cast<const uchar *>(octets.data()), int(octets.size())) ||
        ecrits != octets.size())
        throw Erreur("Chiffrement impossible");
    return resultat;
}

Chiffre::Chiffre(const QString &phrase)
    : m_cle(QCryptographicHash::hash(phrase.toUtf8(), QCryptographicHash::Sha256).first(BLOC).repeated(3))
{
}

// One block is always added: the bytes that remain, zeros, and their number at the end.
QByteArray Chiffre::chiffrer(QByteArray clair) const
{
    const char reste = char(clair.size() % BLOC);
    clair.append(BLOC - 1 - reste, '\0').append(reste);
    return passer(m_cle, clair, true);
}

QByteArray Chiffre::dechiffrer(const QByteArray &chiffre) const
{
    if (chiffre.isEmpty() || chiffre.size() % BLOC)
        throw Erreur("Invalid file format");
    const QByteArray clair = passer(m_cle, chiffre, false);
    const int reste = uchar(clair.back());
    const qsizetype taille = clair.size() - BLOC + reste;
    if (reste >= BLOC || clair.sliced(taille, BLOC - 1 - reste).count('\0') != BLOC - 1 - reste)
        throw Erreur("Invalid file format");
    return clair.first(taille);
}

QString Chiffre::ChiffrerTexte(const QString &texte) const
{
    return QString::fromLatin1(chiffrer(texte.toUtf8()).toBase64());
}

QString Chiffre::DechiffrerTexte(const QString &base64) const
{
    const auto octets = QByteArray::fromBase64Encoding(base64.toUtf8(), QByteArray::AbortOnBase64DecodingErrors);
    if (!octets)
        throw Erreur("Invalid Base64 Character");
    QStringDecoder utf8(QStringDecoder::Utf8);
    const QString texte = utf8(dechiffrer(*octets));
    if (utf8.hasError())
        throw Erreur("Invalid file format");
    return texte;
}

QString ChiffrerTexte(const QString &texte, const QString &phrase)
{
    return Chiffre(phrase).ChiffrerTexte(texte);
}

QString DechiffrerTexte(const QString &base64, const QString &phrase)
{
    return Chiffre(phrase).DechiffrerTexte(base64);
}
