#pragma once

#include "projects/TGestionVJX.h"
#include "projects/TGestionnaireParams.h"
#include "workbench/TFormSlave.h"
#include "workbench/start/ControleMAJ.h"

#include <QCoreApplication>

// What the main window shares with its pages and popups.
struct Atelier
{
    Atelier(std::shared_ptr<SourceRequetes> source, TFormSlave &lien, ControleMAJ &maj)
        : base(std::move(source)), lien(lien), maj(maj), params(*base)
    {
    }

    // What is planned has changed: the task window shows it, and the credits that it will use are counted anew.
    void annoncerPlan()
    {
        lien.SENDMSG(MsgServeur::FILE_CHANGEE);
        if (vjx.actif)
            lien.SENDMSG(MsgServeur::CREDITS);
    }

    const std::shared_ptr<SourceRequetes> base; // for any thread
    TFormSlave &lien;
    ControleMAJ &maj;
    TGestionnaireParams params;
    TGestionVJX vjx;
    quint16 portModules = PORT_MODULES; // 0: any free one

    // Has the task server go on in this session.
    std::function<void()> ramenerServeur = [] {};
    // Before the program ends: asks about what isn't saved. False: the user stays.
    std::function<bool()> permettreFin = [] { return true; };
    bool finPermise = false; // he has agreed, and the end is on its way
    // quit() would first close the popups, which don't ask.
    std::function<void()> terminer = [] { QCoreApplication::exit(); };
};
