/*
 * Launches the page audit's screen and returns the launcher's result as exit code.
 */
#include "modules/pageaudit/TFrameAnalyseDePage.h"
#include "moduleshell/lancerModule.h"

int main(int argc, char **argv)
{
    return lancerModule<TFrameAnalyseDePage>(argc, argv, Genre::PAGE);
}
