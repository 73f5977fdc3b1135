/*
 * Starts the module with TFrameNOTO as its screen.
 */
#include "modules/backlinks/TFrameNOTO.h"
#include "moduleshell/lancerModule.h"

int main(int argc, char **argv)
{
    return lancerModule<TFrameNOTO>(argc, argv, Genre::NOT);
}
