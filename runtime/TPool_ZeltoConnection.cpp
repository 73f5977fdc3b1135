#include "runtime/TPool_ZeltoConnection.h"

#include "runtime/TGestionnaireLogKRVV4.h"

#include <libpq-fe.h>

#include <cmath>

namespace {
// A text as an SQL literal. Backslashes are doubled only in the E form, so the result doesn't depend on
// the session's standard_conforming_strings. NUL can't be stored and is dropped.
QByteArray litteral(const QString &texte)
{
    QByteArray octets = texte.toUtf8();
    octets.replace('\0', "");
    const bool antislash = octets.contains('\\');
    octets.replace('\'', "''");
    if (antislash)
        octets.replace('\\', "\\\\");
    return (antislash ? " E'" : "'") + octets + "'";
}

QByteArray nombre(double valeur)
{
    return std::isfinite(valeur) ? QByteArray::number(valeur, 'g', 17) : QByteArray("'NaN'::float8");
}

struct Ecriture
{
    bool identifiant; // the placeholder stands inside a double-quoted name

    QByteArray operator()(std::monostate) const { return "NULL"; }
    QByteArray operator()(qint64 v) const
    {
        const QByteArray chiffres = QByteArray::number(v);
        return v < 0 && !identifiant ? "(" + chiffres + ")" : chiffres; // "x-" before "-1" would open a comment
    }
    QByteArray operator()(double v) const { return v < 0 ? "(" + nombre(v) + ")" : nombre(v); }
    QByteArray operator()(bool v) const { return v ? "true" : "false"; }
    QByteArray operator()(const QString &v) const
    {
        return identifiant ? v.toUtf8().replace('"', "\"\"") : litteral(v);
    }
    QByteArray operator()(const QDateTime &v) const
    {
        if (!v.isValid())
            return "NULL";
        return "'" + v.toString("yyyy-MM-dd HH:mm:ss.zzz").toLatin1() + "'::timestamp";
    }
    QByteArray operator()(const QList<qint64> &v) const
    {
        QByteArray liste;
        for (qint64 n : v)
            liste += (liste.isEmpty() ? "" : ",") + QByteArray::number(n);
        return "'{" + liste + "}'::bigint[]";
    }
    QByteArray operator()(const QStringList &v) const
    {
        QByteArray liste;
        for (const QString &t : v)
            liste += (liste.isEmpty() ? "" : ",") + litteral(t);
        return "ARRAY[" + liste + "]::text[]";
    }
    QByteArray operator()(const Valeurs::Brut &v) const { return v.sql.toUtf8(); }
};
} // namespace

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

QByteArray TPool_ZeltoConnection::remplir(const Enonce &enonce, const Valeurs &valeurs) const
{
    QByteArray sql;
    bool identifiant = false;
    // Fragments are pasted before the rest is read, since they may hold placeholders of their own.
    QString texte = enonce.sql;
    for (qsizetype debut = 0; (debut = texte.indexOf(u"[*", debut)) >= 0;) {
        const qsizetype fin = texte.indexOf(u"*]", debut);
        if (fin < 0)
            break;
        const auto *valeur = valeurs.chercher(QStringView(texte).mid(debut + 2, fin - debut - 2));
        const auto *brut = valeur ? std::get_if<Valeurs::Brut>(valeur) : nullptr;
        if (brut)
            texte.replace(debut, fin + 2 - debut, brut->sql);
        else
            debut = fin;
    }
    qsizetype lu = 0;
    for (qsizetype debut; (debut = texte.indexOf(u"[*", lu)) >= 0;) {
        const qsizetype fin = texte.indexOf(u"*]", debut);
        if (fin < 0)
            break;
        const QStringView avant = QStringView(texte).mid(lu, debut - lu);
        identifiant ^= avant.count(u'"') % 2;
        sql += avant.toUtf8();
        const QStringView nom = QStringView(texte).mid(debut + 2, fin - debut - 2);
        if (const auto *valeur = valeurs.chercher(nom))
            sql += std::visit(Ecriture{identifiant}, *valeur);
        else if (nom == u"CLE")
            sql += litteral(m_params.cleNoms);
        else
            throw Erreur(QString("%1 %2 : valeur absente pour %3").arg(enonce.magasin).arg(enonce.numero).arg(nom));
        lu = fin + 2;
    }
    return sql + QStringView(texte).mid(lu).toUtf8();
}
