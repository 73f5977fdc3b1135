#include "workbench/start/telechargerMAJ.h"

#include "platform/Erreur.h"
#include "platform/Reglages.h"
#include "platform/fichiers.h"
#include "resources/texts/screens/TextesErreurs.h"
#include "resources/texts/screens/TextesInstallation.h"
#include "runtime/web/reglagesProxy.h"

#include <QRegularExpression>
#include <QUrl>

#include <openssl/evp.h>

static constexpr qint64 TAILLE_MAX = 1 << 30; // many times an installer's; an endless one would fill the disk

namespace {
// SHA-256, several times as fast as Qt's.
class Somme
{
public:
    Somme() { EVP_DigestInit(m_calcul.get(), EVP_sha256()); }
    void ajouter(QByteArrayView octets) { EVP_DigestUpdate(m_calcul.get(), octets.data(), octets.size()); }
    QByteArray finir()
    {
        QByteArray somme(32, 0);
        EVP_DigestFinal(m_calcul.get(), reinterpret_cast<unsigned char *>(somme.data()), nullptr);
        return somme.toHex();
    }

private:
    const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> m_calcul{EVP_MD_CTX_new(), &EVP_MD_CTX_free};
};
} // namespace

static QString adresse(const QString &installeur)
{
    static const QRegularExpression nom(R"(\A[A-Za-z0-9._-]+\z)");
    if (!nom.match(installeur).hasMatch())
        throw Erreur(remplir(TextesInstallation::nomRefuse(), {{"NOM", installeur}}));
    return QUrl(Reglages::machine().lire("URLMAJ"))
        .resolved(QUrl("modules/" + installeur + ".run"))
        .toString(QUrl::FullyEncoded);
}

void telechargerMAJ(const MajEnAttente &maj, const QString &fichierCible, AvancementMAJ &avancement, int silence)
{
    if (maj.empreinte.isEmpty())
        throw Erreur(TextesInstallation::sansEmpreinte());
    RequeteWeb requete(adresse(maj.installeur));
    FichierRemplace fichier(fichierCible, Droits::Prives);
    Somme somme;
    requete.service().proxy(LireReglagesProxy()).silence(silence);
    requete.versFichier(fichier, [&](QByteArrayView morceau, qint64 total) {
        somme.ajouter(morceau);
        avancement.total = total;
        avancement.octetsRecus += morceau.size();
        if (std::max<qint64>(total, avancement.octetsRecus) > TAILLE_MAX)
            throw Erreur(TextesErreurs::reponseTropLongue());
    });

    const ReponseWeb reponse = requete.executer();
    if (!reponse.erreur.isEmpty())
        throw Erreur(reponse.erreur);
    if (!reponse.reussie())
        throw Erreur(remplir(TextesInstallation::statut(), {{"STATUT", reponse.statut}}));
    if (somme.finir() != maj.empreinte.toLower().toLatin1())
        throw Erreur(TextesInstallation::autreEmpreinte());
    fichier.valider();
}
