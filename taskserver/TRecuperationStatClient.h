#pragma once

#include "displaykit/TravailReseau.h"
#include "runtime/database/TGestionZeltoConnction.h"
#include "runtime/web/ControleReseau.h"

// The anonymous statistics: once a week, where the user agreed and the machine's setting URLSTATS names a service.
// They hold what the help text of the option lists, numbers and codes, and never a name. On the main thread.
class TRecuperationStatClient
{
public:
    TRecuperationStatClient(std::shared_ptr<TGestionZeltoConnction> base, std::shared_ptr<ControleReseau> reseau)
        : m_base(std::move(base)), m_reseau(std::move(reseau))
    {
    }

    // Reads the option again, and sends them when they are due. Returns at once.
    void revoir();
    bool enCours() const { return m_envoi.enCours(); }

private:
    const std::shared_ptr<TGestionZeltoConnction> m_base;
    const std::shared_ptr<ControleReseau> m_reseau;
    TravailReseau m_envoi;
    bool m_aRevoir = false;
};
