#include "runtime/TPool_ZeltoConnection.h"

#include "runtime/TGestionnaireLogKRVV4.h"

#include <libpq-fe.h>

TPool_ZeltoConnection::TPool_ZeltoConnection(const ParamsConnexion &params) : m_params(params)
{
    SetConnect();
}

TPool_ZeltoConnection::~TPool_ZeltoConnection()
{
    PQfinish(m_lien);
}

void TPool_ZeltoConnection::SetConnect()
{
    const QByteArray port = QByteArray::number(m_params.port);
    const QByteArray hote = m_params.hote.toUtf8(), utilisateur = m_params.utilisateur.toUtf8(),
                     mdp = m_params.motDePasse.toUtf8(), base = m_params.base.toUtf8();
    const char *cles[] = {"host",    "port", "user", "password", "dbname", "client_encoding", "connect_timeout",
                          "sslmode", nullptr};
    const char *valeurs[] = {hote.data(), port.data(), utilisateur.data(), mdp.data(), base.data(),
                             "UTF8",      "10",        "require",          nullptr};
    m_lien = PQconnectdbParams(cles, valeurs, 0);
    PQsetNoticeProcessor(
        m_lien, [](void *, const char *) {}, nullptr);
    if (!EstConnecte())
        writeLog("TPool_ZeltoConnection.SetConnect -> Except Connect > " + QString::fromUtf8(PQerrorMessage(m_lien)));
}

void TPool_ZeltoConnection::ReCreate()
{
    PQfinish(m_lien);
    m_lien = nullptr;
    SetConnect();
}

bool TPool_ZeltoConnection::EstConnecte() const
{
    return PQstatus(m_lien) == CONNECTION_OK;
}

std::shared_ptr<pg_result> TPool_ZeltoConnection::envoyer(const QByteArray &sql)
{
    std::shared_ptr<pg_result> resultat(PQexec(m_lien, sql.constData()), PQclear);
    const ExecStatusType etat = PQresultStatus(resultat.get());
    if (etat != PGRES_COMMAND_OK && etat != PGRES_TUPLES_OK && etat != PGRES_EMPTY_QUERY)
        throw ErreurSQL("Erreur SQL", QString::fromUtf8(PQerrorMessage(m_lien)).trimmed());
    return resultat;
}
