#include "modules/competitors/TframeLEAD.h"
#include "moduleshell/lancerModule.h"

int main(int argc, char **argv)
{
    return lancerModule<TframeLEAD>(argc, argv, Genre::LEAD);
}
