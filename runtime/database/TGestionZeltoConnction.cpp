#include "runtime/database/TGestionZeltoConnction.h"

#include "runtime/database/TPool_ZeltoConnection.h"

TGestionZeltoConnction::TGestionZeltoConnction(const ParamsConnexion &params) : m_params(params) {}

TGestionZeltoConnction::~TGestionZeltoConnction() = default;

ParamsConnexion TGestionZeltoConnction::params() const
{
    ParamsConnexion actuels = m_params;
    try {
        if (m_params.relire)
            m_params.relire(actuels);
    } catch (const Erreur &) {
        // Whoever connects hears of it.
    }
    return actuels;
}

// A free entry comes first, even for a thread that owns one already; so it may own several. A transaction
// never shares an entry with queries that are still being read.
std::shared_ptr<TPool_ZeltoConnection> TGestionZeltoConnction::getPoolThread(bool pourTransaction)
{
    QMutexLocker verrou(&m_verrou);
    for (const auto &entree : m_pool)
        if (entree->prendre(TPool_ZeltoConnection::Libre))
            return entree;
    if (!pourTransaction)
        for (const auto &entree : m_pool)
            if (entree->prendre(TPool_ZeltoConnection::AMoi))
                return entree;
    auto entree = std::make_shared<TPool_ZeltoConnection>(m_params);
    entree->prendre(TPool_ZeltoConnection::Libre);
    m_pool.append(entree);
    return entree;
}

TZeltoQuery TGestionZeltoConnction::getQuery()
{
    return TZeltoQuery(getPoolThread(false));
}

std::shared_ptr<TPool_ZeltoConnection> TGestionZeltoConnction::connexion(bool &ouverte)
{
    ouverte = false;
    return getPoolThread(true);
}

void TGestionZeltoConnction::DeconnecterTout()
{
    QMutexLocker verrou(&m_verrou);
    for (const auto &entree : m_pool)
        entree->deconnecter();
}

void TGestionZeltoConnction::AnnulerTout()
{
    QMutexLocker verrou(&m_verrou);
    for (const auto &entree : m_pool)
        entree->annuler();
}

static ParamsConnexion surBase(ParamsConnexion params, const QString &base)
{
    params.base = base;
    return params;
}

ConnexionPrivee::ConnexionPrivee(const TGestionZeltoConnction &programme, const QString &base)
    : m_entree(std::make_shared<TPool_ZeltoConnection>(surBase(programme.params(), base)))
{
}

ConnexionPrivee::~ConnexionPrivee() = default;

TZeltoQuery ConnexionPrivee::getQuery()
{
    prendre();
    return TZeltoQuery(m_entree);
}

std::shared_ptr<TPool_ZeltoConnection> ConnexionPrivee::connexion(bool &ouverte)
{
    ouverte = m_entree->enTransaction();
    if (!ouverte)
        prendre();
    return m_entree;
}

void ConnexionPrivee::prendre()
{
    if (!m_entree->prendre(TPool_ZeltoConnection::Libre))
        m_entree->reprendre();
}
