#include "moduleshell/lancerModule.h"
#include "tests/support/serveurEssais.h"

// All module programs, without a result screen: the name that it is started by tells which one. It reads the database
// of the test that started the workbench.
int main(int argc, char **argv)
{
    const QString nom = QString::fromLocal8Bit(argv[0]).section('/', -1);
    const QMap<QString, Genre> genres{{"KRV_PERF", Genre::POS}, {"KRV_CONC", Genre::LEAD}, {"KRV_POP", Genre::NOT},
                                      {"KRV_IND", Genre::PRES}, {"KRV_PAGE", Genre::PAGE}, {"KRV_SITE", Genre::ANS}};
    return lancerModule(
        argc, argv, genres.value(nom), [](ServicesModule &services) { return new EcranModule(services); },
        [] {
            ParamsConnexion params = serveurEssais();
            params.base = qEnvironmentVariable("ESSAI_BASE");
            return std::make_unique<TGestionZeltoConnction>(params);
        });
}
