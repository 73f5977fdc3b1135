#include "tools/uninstall/effacer.h"

#include "resources/texts/screens/TextesDesinstallation.h"

#include <QFile>

#include <memory>

#include <dirent.h>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

namespace {
// Every step goes from an open folder to a name in it, so that no link can be slipped in on the way.
struct Dossier
{
    std::shared_ptr<DIR> flux; // empty: it could not be entered
    QString chemin;

    int descripteur() const { return ::dirfd(flux.get()); }
    QString cheminDe(const QByteArray &nom) const { return chemin + '/' + QFile::decodeName(nom); }
};

class Effacement
{
public:
    void effacer(const TraceSuite &trace)
    {
        QList<QByteArray> noms = QFile::encodeName(trace.chemin).split('/');
        const QByteArray dernier = noms.takeLast();
        const QString racine = cheminReel(trace.racine);
        Dossier dossier = ouvrir(AT_FDCWD, QFile::encodeName(racine), racine);
        for (const QByteArray &nom : noms)
            if (dossier.flux)
                dossier = entrer(dossier, nom);
        if (dossier.flux)
            effacer(dossier, dernier, trace.genre);
    }

    QStringList restes;

private:
    void noter(const QString &chemin, const QString &cause)
    {
        if (const QString ligne = chemin + " (" + cause + ')'; !restes.contains(ligne))
            restes << ligne;
    }

    void noterEchec(const QString &chemin, int erreur)
    {
        if (erreur != ENOENT && erreur != ENOTDIR)
            noter(chemin, qt_error_string(erreur));
    }

    static bool lireEtat(int dossier, const char *nom, struct statx &etat)
    {
        return ::statx(dossier, nom, AT_SYMLINK_NOFOLLOW | AT_EMPTY_PATH, STATX_TYPE, &etat) == 0;
    }

    Dossier ouvrir(int parent, const QByteArray &nom, const QString &chemin)
    {
        const int descripteur = ::openat(parent, nom, O_RDONLY | O_DIRECTORY | O_NOFOLLOW | O_CLOEXEC);
        if (DIR *const flux = descripteur < 0 ? nullptr : ::fdopendir(descripteur))
            return {{flux, ::closedir}, chemin};
        const int erreur = errno;
        if (struct statx etat; lireEtat(parent, nom, etat) && S_ISLNK(etat.stx_mode))
            noter(chemin, TextesDesinstallation::lien());
        else
            noterEchec(chemin, erreur);
        return {};
    }

    Dossier entrer(const Dossier &parent, const QByteArray &nom)
    {
        const Dossier dossier = ouvrir(parent.descripteur(), nom, parent.cheminDe(nom));
        struct statx ici, dessus;
        if (!dossier.flux || (lireEtat(dossier.descripteur(), "", ici) && lireEtat(parent.descripteur(), "", dessus) &&
                              !(ici.stx_attributes & STATX_ATTR_MOUNT_ROOT) &&
                              ici.stx_dev_major == dessus.stx_dev_major && ici.stx_dev_minor == dessus.stx_dev_minor))
            return dossier;
        noter(dossier.chemin, TextesDesinstallation::autreDisque());
        return {};
    }

    void vider(const Dossier &dossier)
    {
        QList<QByteArray> noms;
        while (const dirent *entree = ::readdir(dossier.flux.get()))
            if (const QByteArray nom(entree->d_name); nom != "." && nom != "..")
                noms << nom;
        for (const QByteArray &nom : noms)
            effacer(dossier, nom, TraceSuite::ARBRE);
    }

    void effacer(const Dossier &parent, const QByteArray &nom, TraceSuite::Genre genre)
    {
        const QString chemin = parent.cheminDe(nom);
        struct statx etat;
        if (!lireEtat(parent.descripteur(), nom, etat))
            return noterEchec(chemin, errno);
        if (!S_ISDIR(etat.stx_mode)) {
            const bool laisse =
                genre == TraceSuite::DOSSIER_VIDE || (genre == TraceSuite::DOSSIER && !S_ISLNK(etat.stx_mode));
            if (!laisse && ::unlinkat(parent.descripteur(), nom, 0) != 0)
                noterEchec(chemin, errno);
            return;
        }
        if (genre == TraceSuite::FICHIER)
            return noterEchec(chemin, EISDIR);
        if (genre == TraceSuite::ARBRE) {
            const Dossier dossier = entrer(parent, nom);
            if (!dossier.flux)
                return;
            vider(dossier);
        }
        // What keeps it from being empty is the user's, or is listed already.
        if (::unlinkat(parent.descripteur(), nom, AT_REMOVEDIR) != 0 && errno != ENOTEMPTY && errno != EEXIST &&
            errno != EBUSY)
            noterEchec(chemin, errno);
    }
};
} // namespace

QStringList effacerTraces(const QList<TraceSuite> &traces)
{
    Effacement effacement;
    for (const TraceSuite &trace : traces)
        effacement.effacer(trace);
    return effacement.restes;
}
