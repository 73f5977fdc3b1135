#pragma once

#include "moduleshell/TInterf.h"
#include "querystores/ouvrirBase.h"

// The whole of a module program's main(): shows the screen that `fabrique` makes for analyses of this kind, in the
// workbench that started the program.
int lancerModule(int argc, char **argv, Genre genre, const TInterf::Fabrique &fabrique,
                 const TInterf::OuvrirBase &ouvrirBase = demarrerBase);

template<class Ecran>
int lancerModule(int argc, char **argv, Genre genre)
{
    return lancerModule(argc, argv, genre, [](ServicesModule &services) { return new Ecran(services); });
}
