#include "moduleshell/lancerModule.h"

int main(int argc, char **argv)
{
    return lancerModule<EcranModule>(argc, argv, Genre::POS);
}
