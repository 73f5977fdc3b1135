#pragma once

#include "runtime/link/ServeurLien.h"
#include "runtime/web/reglagesProxy.h"
#include "tests/collection/google/BancGoogle.h"
#include "tests/support/screens/GardeBoites.h"
#include "workbench/Atelier.h"
#include "workbench/options/PageOptions.h"
#include "workbench/options/Tpopup_OptionsKorvel.h"
#include "workbench/options/pagesOptions.h"

#define ATTENDRE(condition) QTRY_VERIFY_WITH_TIMEOUT(condition, 60'000)

// The options dialog in the test world's Google.
struct BancOptionsGoogle : BancGoogle
{
    BancOptionsGoogle()
    {
        EcrireReglagesProxy({});
        hub.traiter = [this](Lien &, int code, const QString &) { messages << code; };
        lien.connecter();
        if (!QTest::qWaitFor([this] { return lien.estConnecte(); }, 60'000))
            qFatal("No link");
        hote.resize(1016, 715);
        hote.show();
    }

    template<class Page>
    Page *ouvrir(int numero)
    {
        dialogue.AfficherPage(numero);
        dialogue.AfficherPleineZone(&hote);
        attendrePage();
        return qobject_cast<Page *>(dialogue.page());
    }
    void attendrePage()
    {
        if (!QSignalSpy(dialogue.page(), &PageOptions::chargee).wait(60'000))
            qFatal("The page doesn't come");
    }

    QList<int> messages; // to the task server
    ServeurLien hub{0, phrase(Phrase::Lien)};
    TFormSlave lien{(hub.ecouter(), hub.port())};
    ControleMAJ maj;
    Atelier atelier{base, lien, maj};
    QWidget hote;
    Tpopup_OptionsKorvel dialogue{atelier};
    GardeBoites boites;
};
