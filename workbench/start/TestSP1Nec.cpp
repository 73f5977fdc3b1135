#include "workbench/start/TestSP1Nec.h"

#include "platform/Erreur.h"
#include "platform/ServeurBase.h"
#include "platform/installation/TTestDossier.h"
#include "querystores/ValsPrm.h"
#include "runtime/TGestionnaireLogKRVV4.h"

#include <QScopeGuard>

QString TestSP1Nec(const Installation &installation)
{
    const QString routine = "TFormLancement.TestSP1Nec -> ";
    writeLog(routine + "IN");
    const auto sortie = qScopeGuard([&] { writeLog(routine + "OUT"); });

    const std::pair<const char *, std::function<void()>> tests[] = {
        {"validerPresenceUninstallReg", [&] { TTestDossier::validerPresenceUninstallReg(installation); }},
        {"testDLLRacineSP1", &TTestDossier::testDLLRacineSP1},
        {"testDLLBinSP1", [&] { TTestDossier::testDLLBinSP1(installation); }},
        {"testPGSQLSP1",
         [] {
             if (!LireValsPrm().autreServeur())
                 TTestDossier::testPGSQLSP1(ServeurBase());
         }},
    };
    for (const auto &[nom, test] : tests)
        try {
            test();
        } catch (const Erreur &erreur) {
            writeLog(routine + "Except " + nom);
            return erreur.texte();
        }
    return {};
}
