#include "runtime/secretUtilisateur.h"

#include "platform/Erreur.h"
#include "platform/Verrou.h"
#include "platform/dossiers.h"
#include "platform/fichiers.h"
#include "resources/texts/screens/TextesErreurs.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <memory>

static const QString MARQUE = "k1:";
static const int TAILLE_CLE = 32, TAILLE_ALEA = 12, TAILLE_SCEAU = 16;

static QByteArray alea(int taille)
{
    QByteArray octets(taille, Qt::Uninitialized);
    if (RAND_bytes(reinterpret_cast<uchar *>(octets.data()), taille) != 1)
        throw Erreur("Pas de nombres aléatoires");
    return octets;
}

static QByteArray cleUtilisateur()
{
    const Verrou verrou(dossierReglages());
    const QString chemin = dossierReglages() + "utilisateur.cle";
    if (const QByteArray cle = lireFichier(chemin); cle.size() == TAILLE_CLE)
        return cle;
    const QByteArray cle = alea(TAILLE_CLE);
    remplacerFichier(chemin, cle, Droits::Prives);
    return cle;
}

// AES-256 in GCM mode; the seal is written when enciphering and checked when deciphering.
static QByteArray passer(const QByteArray &entree, const QByteArray &depart, QByteArray &sceau, bool chiffrer)
{
    std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX *)> c(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    const auto octets = [](const QByteArray &t) { return reinterpret_cast<const uchar *>(t.constData()); };
    QByteArray sortie(entree.size(), Qt::Uninitialized);
    int ecrits = 0, reste = 0;
    uchar fin[TAILLE_SCEAU];
    const QByteArray cle = cleUtilisateur();
    if (!EVP_CipherInit_ex(c.get(), EVP_aes_256_gcm(), nullptr, octets(cle), octets(depart), chiffrer) ||
        (!chiffrer && !EVP_CIPHER_CTX_ctrl(c.get(), EVP_CTRL_GCM_SET_TAG, TAILLE_SCEAU, sceau.data())) ||
        !EVP_CipherUpdate(c.get(), reinterpret_cast<uchar *>(sortie.data()), &ecrits, octets(entree),
                          int(entree.size())) ||
        EVP_CipherFinal_ex(c.get(), fin, &reste) != 1 ||
        (chiffrer && !EVP_CIPHER_CTX_ctrl(c.get(), EVP_CTRL_GCM_GET_TAG, TAILLE_SCEAU, sceau.data())))
        throw Erreur(TextesErreurs::secretIllisible());
    return sortie;
}

QString ProtegerTexte(const QString &clair)
{
    const QByteArray depart = alea(TAILLE_ALEA);
    QByteArray sceau(TAILLE_SCEAU, '\0');
    const QByteArray chiffre = passer(clair.toUtf8(), depart, sceau, true);
    return MARQUE + QString::fromLatin1((depart + sceau + chiffre).toBase64());
}

QString DeprotegerTexte(const QString &protege)
{
    const QByteArray octets = protege.startsWith(MARQUE) ? QByteArray::fromBase64(protege.mid(3).toLatin1()) : "";
    if (octets.size() < TAILLE_ALEA + TAILLE_SCEAU)
        throw Erreur(TextesErreurs::secretIllisible());
    QByteArray sceau = octets.mid(TAILLE_ALEA, TAILLE_SCEAU);
    return QString::fromUtf8(passer(octets.mid(TAILLE_ALEA + TAILLE_SCEAU), octets.left(TAILLE_ALEA), sceau, false));
}
