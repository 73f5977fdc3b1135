#include "tests/support/serveurEssais.h"

#include <QCoreApplication>

#include <cstdio>

int main(int argc, char **argv)
{
    const QCoreApplication application(argc, argv);
    try {
        application.arguments().value(1) == "arreter" ? arreterServeurEssais() : demarrerServeurEssais();
    } catch (const Erreur &erreur) {
        std::fprintf(stderr, "%s\n", erreur.what());
        return 1;
    }
}
