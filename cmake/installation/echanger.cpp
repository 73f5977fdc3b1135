// echanger NEW PLACE: forces a new folder to the disk and gives it that place in one step. What stood there is
// afterwards at NEW.

#include <cerrno>
#include <cstdio>

#include <fcntl.h>
#include <unistd.h>

int main(int argc, char **argv)
{
    if (argc != 3) {
        fputs("usage : echanger NEUF PLACE\n", stderr);
        return 2;
    }
    const char *neuf = argv[1], *place = argv[2];
    const auto renommer = [&](unsigned maniere) { return ::renameat2(AT_FDCWD, neuf, AT_FDCWD, place, maniere) == 0; };

    const int disque = ::open(neuf, O_RDONLY | O_DIRECTORY);
    if (disque < 0 || ::syncfs(disque) != 0) {
        perror(neuf);
        return 1;
    }
    if (!renommer(RENAME_EXCHANGE) && !(errno == ENOENT && renommer(0))) {
        perror(place);
        return 1;
    }
    ::syncfs(disque); // before the caller deletes the old one
}
