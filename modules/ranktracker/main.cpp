#include "modules/ranktracker/TFrameTABPosit.h"
#include "moduleshell/lancerModule.h"

int main(int argc, char **argv)
{
    return lancerModule<TFrameTABPosit>(argc, argv, Genre::POS);
}
