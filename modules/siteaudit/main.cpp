#include "modules/siteaudit/TframeAnalyse.h"
#include "moduleshell/lancerModule.h"

int main(int argc, char **argv)
{
    return lancerModule<TframeAnalyse>(argc, argv, Genre::ANS);
}
