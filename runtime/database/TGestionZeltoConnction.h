#pragma once

#include "runtime/chiffrement.h"
#include "runtime/database/SourceRequetes.h"

#include <QMutex>

struct ParamsConnexion
{
    QString hote = "localhost";
    int port = 5432;
    QString utilisateur = "postgreszelto";
    QString motDePasse;
    QString base = "krvglobal";
    QString cleNoms = phrase(Phrase::Noms); // key of the names that are enciphered in the tables; fills [*CLE*]
    // For the suite's own server, which may come back elsewhere: asked before each new connection, on any thread. It
    // corrects the values, or throws an Erreur while the server is away.
    std::function<void(ParamsConnexion &)> relire = {};
    bool propreServeur() const { return bool(relire); }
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
    int getPort() const { return params().port; }
    ParamsConnexion params() const; // as they are now
    // The connections come back with the next statement.
    void DeconnecterTout();
    // Ends the statements that run, for a program that ends.
    void AnnulerTout();

protected:
    std::shared_ptr<TPool_ZeltoConnection> connexion(bool &ouverte) override;

private:
    std::shared_ptr<TPool_ZeltoConnection> getPoolThread(bool pourTransaction);

    const ParamsConnexion m_params;
    QMutex m_verrou;
    QList<std::shared_ptr<TPool_ZeltoConnection>> m_pool;
};

// One connection to another database of the same server, such as "postgres" for maintenance.
class ConnexionPrivee : public SourceRequetes
{
public:
    ConnexionPrivee(const TGestionZeltoConnction &programme, const QString &base);
    ~ConnexionPrivee() override;
    TZeltoQuery getQuery() override;

protected:
    std::shared_ptr<TPool_ZeltoConnection> connexion(bool &ouverte) override;

private:
    void prendre();

    std::shared_ptr<TPool_ZeltoConnection> m_entree;
};
