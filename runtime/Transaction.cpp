#include "runtime/TGestionnaireLogKRVV4.h"
#include "runtime/TPool_ZeltoConnection.h"

Transaction::Transaction(SourceRequetes &source) : m_connexion(source.connexion(m_jointe))
{
    if (m_jointe)
        return;
    try {
        if (!m_connexion->EstConnecte())
            m_connexion->ReCreate();
        m_connexion->envoyer("BEGIN");
        m_connexion->enTransaction = true;
    } catch (...) {
        --m_connexion->requetes;
        throw;
    }
}

Transaction::~Transaction()
{
    if (m_jointe)
        return;
    if (!m_finie) {
        try {
            m_connexion->envoyer("ROLLBACK");
        } catch (const ErreurSQL &erreur) {
            writeLog("Transaction -> Except " + erreur.detail);
        }
    }
    m_connexion->enTransaction = false;
    --m_connexion->requetes;
}

TZeltoQuery Transaction::getQuery()
{
    return TZeltoQuery(m_connexion);
}

std::shared_ptr<TPool_ZeltoConnection> Transaction::connexion(bool &ouverte)
{
    ouverte = true;
    return m_connexion;
}

void Transaction::valider()
{
    if (m_jointe)
        return;
    m_connexion->envoyer("COMMIT");
    m_finie = true;
}

void Transaction::proteger(const std::function<void()> &action)
{
    m_connexion->envoyer("SAVEPOINT etape");
    try {
        action();
    } catch (...) {
        m_connexion->envoyer("ROLLBACK TO etape");
        throw;
    }
    m_connexion->envoyer("RELEASE etape");
}
