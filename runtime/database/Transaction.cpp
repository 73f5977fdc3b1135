#include "runtime/TGestionnaireLogKRVV4.h"
#include "runtime/database/TPool_ZeltoConnection.h"

Transaction::Transaction(SourceRequetes &source) : m_connexion(source.connexion(m_jointe))
{
    if (m_jointe)
        return;
    try {
        m_connexion->commencer();
    } catch (...) {
        m_connexion->rendre();
        throw;
    }
}

Transaction::~Transaction()
{
    if (m_jointe) {
        m_connexion->abandonnee |= !m_finie;
        return;
    }
    if (!m_finie) {
        try {
            m_connexion->finir("ROLLBACK");
        } catch (const ErreurSQL &erreur) { // the connection is gone, and the transaction with it
            writeLog("Transaction -> Except " + erreur.detail);
        }
    }
    m_connexion->rendre();
}

TZeltoQuery Transaction::getQuery()
{
    if (m_finie)
        throw Erreur("Transaction déjà terminée");
    m_connexion->reprendre();
    return TZeltoQuery(m_connexion);
}

std::shared_ptr<TPool_ZeltoConnection> Transaction::connexion(bool &ouverte)
{
    if (m_finie)
        throw Erreur("Transaction déjà terminée");
    ouverte = true;
    return m_connexion;
}

void Transaction::valider()
{
    if (m_finie)
        return;
    if (!m_jointe && m_connexion->abandonnee)
        throw Erreur("Une partie de la transaction n'a pas été validée");
    m_finie = true;
    if (!m_jointe)
        m_connexion->finir("COMMIT");
}

void Transaction::proteger(const std::function<void()> &action)
{
    m_connexion->envoyer("SAVEPOINT etape");
    const bool abandonnee = m_connexion->abandonnee;
    try {
        action();
    } catch (...) {
        m_connexion->envoyer("ROLLBACK TO etape; RELEASE etape");
        m_connexion->abandonnee = abandonnee;
        throw;
    }
    m_connexion->envoyer("RELEASE etape");
}
