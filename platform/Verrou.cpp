#include "platform/Verrou.h"

#include "platform/Erreur.h"
#include "resources/texts/screens/TextesErreurs.h"

#include <cerrno>

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

Verrou::Verrou(const QString &chemin)
{
    const QByteArray nom = chemin.toLocal8Bit();
    m_fichier = ::open(nom, O_RDONLY | O_CLOEXEC);
    if (m_fichier < 0 && errno == ENOENT)
        m_fichier = ::open(nom, O_RDONLY | O_CREAT | O_CLOEXEC, 0600);
    if (m_fichier < 0)
        throw Erreur(remplir(TextesErreurs::ouverture(), {{"CAUSE", qt_error_string(errno)}, {"FICHIER", chemin}}));
    while (::flock(m_fichier, LOCK_EX) != 0 && errno == EINTR) {
    }
}

Verrou::~Verrou()
{
    ::close(m_fichier);
}
