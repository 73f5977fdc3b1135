#pragma once

#include "runtime/database/SourceRequetes.h"
#include "runtime/web/ControleReseau.h"

// The daily reading of the sites of every valid Search Console account. An account whose rights Google has ended
// becomes invalid; after any other failure it stays as it is.
class TGestionRecuperationListeProfilGWT
{
public:
    // `journaliser` gets a line for the task log for each account that failed.
    TGestionRecuperationListeProfilGWT(SourceRequetes &base, const ParametresProxy &proxy,
                                       std::function<void(const QString &)> journaliser,
                                       std::shared_ptr<ControleReseau> reseau = {});

    // Waits: no call for the main thread. QThread::requestInterruption() ends it. Throws when the database fails.
    void executer();

private:
    SourceRequetes &m_base;
    const ParametresProxy m_proxy;
    const std::function<void(const QString &)> m_journaliser;
    const std::shared_ptr<ControleReseau> m_reseau;
};
