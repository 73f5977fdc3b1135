#pragma once

#include "runtime/SourceRequetes.h"

#include <QMutex>

struct ParamsConnexion
{
    QString hote = "localhost";
    int port = 5432;
    QString utilisateur = "postgreszelto";
    QString motDePasse;
    QString base = "krvglobal";
    QString cleNoms; // key of the names that are enciphered in the tables; fills [*CLE*]
};

// The program's connections. Any thread may ask for queries; each connection serves one thread at a
// time and stays open for the next.
class TGestionZeltoConnction : public SourceRequetes
{
public:
    explicit TGestionZeltoConnction(const ParamsConnexion &params);
    ~TGestionZeltoConnction() override;

    TZeltoQuery getQuery() override;
    QString getHote() const { return m_params.hote; }
    int getPort() const { return m_params.port; }
    const ParamsConnexion &params() const { return m_params; }
    void DeconnecterTout();

protected:
    std::shared_ptr<TPool_ZeltoConnection> connexion(bool &ouverte) override;

private:
    std::shared_ptr<TPool_ZeltoConnection> getPoolThread();

    ParamsConnexion m_params;
    QMutex m_verrou;
    QList<std::shared_ptr<TPool_ZeltoConnection>> m_pool;
};
