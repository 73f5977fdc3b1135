#include "platform/fichiers.h"

#include "platform/Erreur.h"
#include "resources/texts/screens/TextesErreurs.h"

#include <QFileInfo>
#include <QRandomGenerator>

#include <cerrno>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

// The system is called directly: Qt 6.4's own class for this reports success when its last flush fails.

static constexpr qsizetype TAILLE_TAMPON = 256 * 1024;

QByteArray lireFichier(const QString &chemin)
{
    QFile fichier(chemin);
    if (!fichier.exists())
        return {};
    const QByteArray contenu = fichier.open(QIODevice::ReadOnly) ? fichier.readAll() : QByteArray();
    if (fichier.error() != QFile::NoError)
        throw Erreur(remplir(TextesErreurs::lecture(), {{"FICHIER", chemin}, {"CAUSE", fichier.errorString()}}));
    return contenu;
}

// The kernel asks the same where fs.protected_symlinks is on.
static bool poseParUnAutre(const QFileInfo &lien)
{
    struct stat pose = {}, dossier = {};
    return ::lstat(QFile::encodeName(lien.absoluteFilePath()), &pose) == 0 && pose.st_uid != ::geteuid() &&
           pose.st_uid != 0 && ::stat(QFile::encodeName(lien.absolutePath()), &dossier) == 0 &&
           (dossier.st_mode & S_IWOTH);
}

QString fichierARemplacer(const QString &chemin)
{
    const QFileInfo demande(chemin);
    if (!demande.exists())
        return demande.absoluteFilePath();
    for (QFileInfo lien = demande; lien.isSymLink(); lien.setFile(lien.symLinkTarget()))
        if (poseParUnAutre(lien))
            return lien.absoluteFilePath();
    return demande.canonicalFilePath();
}

FichierRemplace::FichierRemplace(const QString &chemin, Droits droits) : m_chemin(chemin)
{
    const QFileInfo cible(fichierARemplacer(chemin));
    m_cible = QFile::encodeName(cible.filePath());
    struct stat ancien = {};
    const bool existe = ::lstat(m_cible, &ancien) == 0 && !S_ISLNK(ancien.st_mode);
    if (existe && !S_ISREG(ancien.st_mode)) {
        errno = S_ISDIR(ancien.st_mode) ? EISDIR : EINVAL;
        echouer();
    }
    if (existe && ::access(m_cible, W_OK) != 0)
        echouer();

    // Not made from the file's name, which may be as long as a name can be.
    const QByteArray provisoire = QFile::encodeName(cible.path()) + "/.korvel-" +
                                  QByteArray::number(QRandomGenerator::system()->generate64(), 36);
    const bool selonMasque = droits == Droits::Habituels && !existe;
    m_descripteur = ::open(provisoire, O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, selonMasque ? 0666 : 0600);
    if (m_descripteur < 0)
        echouer();
    m_provisoire = provisoire;
    // Some file systems know no modes and refuse this; the file is good all the same.
    if (droits == Droits::LisibleParTous)
        ::fchmod(m_descripteur, 0644);
    else if (droits == Droits::Habituels && existe)
        ::fchmod(m_descripteur, ancien.st_mode & 0777);
}

FichierRemplace::~FichierRemplace()
{
    if (m_descripteur >= 0)
        ::close(m_descripteur);
    if (!m_provisoire.isEmpty())
        ::unlink(m_provisoire);
}

void FichierRemplace::ecrire(QByteArrayView octets)
{
    while (!octets.isEmpty()) {
        const qsizetype part = std::min(octets.size(), TAILLE_TAMPON - m_tampon.size());
        m_tampon.append(octets.first(part));
        octets = octets.sliced(part);
        if (m_tampon.size() == TAILLE_TAMPON)
            vider();
    }
}

void FichierRemplace::vider()
{
    for (qsizetype fait = 0; fait < m_tampon.size();) {
        const ssize_t ecrits = ::write(m_descripteur, m_tampon.constData() + fait, m_tampon.size() - fait);
        if (ecrits < 0 && errno != EINTR)
            echouer();
        fait += std::max<ssize_t>(ecrits, 0);
    }
    m_tampon.resize(0);
}

void FichierRemplace::valider()
{
    vider();
    if (::fsync(m_descripteur) != 0 || ::close(std::exchange(m_descripteur, -1)) != 0 ||
        ::rename(m_provisoire, m_cible) != 0)
        echouer();
    m_provisoire.clear();

    // The file is in place, whatever the folder answers: not all can be forced.
    const int dossier = ::open(m_cible.left(m_cible.lastIndexOf('/') + 1), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (dossier >= 0) {
        ::fsync(dossier);
        ::close(dossier);
    }
}

void FichierRemplace::echouer() const
{
    const QString cause = qt_error_string(errno);
    throw Erreur(remplir(TextesErreurs::ecriture(), {{"FICHIER", m_chemin}, {"CAUSE", cause}}));
}

void remplacerFichier(const QString &chemin, QByteArrayView contenu, Droits droits)
{
    FichierRemplace fichier(chemin, droits);
    fichier.ecrire(contenu);
    fichier.valider();
}

void remplacerFichierSiChange(const QString &chemin, QByteArrayView contenu, Droits droits)
{
    QFile ancien(chemin);
    if (!ancien.open(QIODevice::ReadOnly) || ancien.readAll() != contenu)
        remplacerFichier(chemin, contenu, droits);
}
