#pragma once

#include "runtime/TGestionZeltoConnction.h"

#include <atomic>

struct pg_conn;

// One connection of the pool. Its owner is the thread that may use it; without a live query it is free.
class TPool_ZeltoConnection
{
public:
    explicit TPool_ZeltoConnection(const ParamsConnexion &params);
    ~TPool_ZeltoConnection();

    void SetConnect();
    void ReCreate();
    bool EstConnecte() const;
    // Sends one text and returns its last result; throws ErreurSQL with the server's message.
    std::shared_ptr<pg_result> envoyer(const QByteArray &sql);
    const QString &cleNoms() const { return m_params.cleNoms; }

    Qt::HANDLE proprietaire = nullptr;
    std::atomic<int> requetes = 0; // live queries and transactions
    bool enTransaction = false;

private:
    ParamsConnexion m_params;
    pg_conn *m_lien = nullptr;
};
