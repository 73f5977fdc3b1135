#pragma once

#include "displaykit/TravailReseau.h"
#include "runtime/database/TGestionZeltoConnction.h"

// The anonymous statistics: once a week, where the user agreed and the machine's setting URLSTATS names a service.
// They hold what the help text of the option lists, numbers and codes, and never a name. On the main thread.
class TRecuperationStatClient
{
public:
    explicit TRecuperationStatClient(std::shared_ptr<TGestionZeltoConnction> base) : m_base(std::move(base)) {}

    // Reads the option again, and sends them when they are due. Returns at once.
    void revoir();
    bool enCours() const { return m_envoi.enCours(); }

private:
    const std::shared_ptr<TGestionZeltoConnction> m_base;
    TravailReseau m_envoi;
    bool m_aRevoir = false;
};
