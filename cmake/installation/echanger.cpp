// echanger NEW PLACE: forces a new folder to the disk and gives it that place in one step. What stood there is
// afterwards at NEW.

#include <cerrno>
#include <cstdio>

#include <fcntl.h>
#include <ftw.h>
#include <libgen.h>
#include <unistd.h>

static bool forcer(const char *chemin)
{
    const int fichier = ::open(chemin, O_RDONLY);
    if (fichier >= 0 && ::fsync(fichier) == 0 && ::close(fichier) == 0)
        return true;
    perror(chemin);
    return false;
}

static int visiter(const char *chemin, const struct stat *etat, int, FTW *)
{
    return (S_ISREG(etat->st_mode) || S_ISDIR(etat->st_mode)) && !forcer(chemin);
}

int main(int argc, char **argv)
{
    if (argc != 3) {
        fputs("usage : echanger NEUF PLACE\n", stderr);
        return 2;
    }
    const char *neuf = argv[1], *place = argv[2];
    const auto renommer = [&](unsigned maniere) { return ::renameat2(AT_FDCWD, neuf, AT_FDCWD, place, maniere) == 0; };

    if (::nftw(neuf, visiter, 16, FTW_PHYS) != 0)
        return 1;
    if (!renommer(RENAME_EXCHANGE) && !(errno == ENOENT && renommer(0))) {
        perror(place);
        return 1;
    }
    forcer(::dirname(argv[2])); // before the caller deletes the old one
}
