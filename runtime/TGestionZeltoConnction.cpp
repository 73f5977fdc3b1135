#include "runtime/TGestionZeltoConnction.h"

#include "runtime/TPool_ZeltoConnection.h"

#include <QThread>

TGestionZeltoConnction::TGestionZeltoConnction(const ParamsConnexion &params) : m_params(params) {}

TGestionZeltoConnction::~TGestionZeltoConnction() = default;

std::shared_ptr<TPool_ZeltoConnection> TGestionZeltoConnction::getPoolThread()
{
    const Qt::HANDLE moi = QThread::currentThreadId();
    for (const auto &entree : m_pool)
        if (entree->requetes == 0) {
            entree->proprietaire = moi;
            return entree;
        }
    for (const auto &entree : m_pool)
        if (entree->proprietaire == moi && !entree->enTransaction)
            return entree;
    m_pool.append(std::make_shared<TPool_ZeltoConnection>(m_params));
    m_pool.last()->proprietaire = moi;
    return m_pool.last();
}

TZeltoQuery TGestionZeltoConnction::getQuery()
{
    QMutexLocker verrou(&m_verrou);
    return TZeltoQuery(getPoolThread());
}

std::shared_ptr<TPool_ZeltoConnection> TGestionZeltoConnction::connexion(bool &ouverte)
{
    ouverte = false;
    QMutexLocker verrou(&m_verrou);
    // A transaction needs a connection without other live queries.
    auto entree = getPoolThread();
    if (entree->requetes > 0) {
        m_pool.append(std::make_shared<TPool_ZeltoConnection>(m_params));
        entree = m_pool.last();
        entree->proprietaire = QThread::currentThreadId();
    }
    ++entree->requetes;
    return entree;
}

void TGestionZeltoConnction::DeconnecterTout()
{
    QMutexLocker verrou(&m_verrou);
    m_pool.clear();
}
