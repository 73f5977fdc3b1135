#include "modules/indexwatch/TFramePres.h"
#include "moduleshell/lancerModule.h"

int main(int argc, char **argv)
{
    return lancerModule<TFramePres>(argc, argv, Genre::PRES);
}
