#include "runtime/TGestionnaireLogKRVV4.h"
#include "runtime/TPool_ZeltoConnection.h"
#include "runtime/dateHeure.h"
#include "runtime/remplir.h"

#include <QThread>

#include <libpq-fe.h>

TZeltoQuery::TZeltoQuery(std::shared_ptr<TPool_ZeltoConnection> connexion) : m_connexion(std::move(connexion))
{
    ++m_connexion->requetes;
}

TZeltoQuery::TZeltoQuery(TZeltoQuery &&) noexcept = default;

TZeltoQuery::~TZeltoQuery()
{
    if (m_connexion)
        --m_connexion->requetes;
}

namespace {
std::shared_ptr<pg_result> lancer(TPool_ZeltoConnection &connexion, const char *operation, const Enonce &enonce,
                                  const Valeurs &valeurs)
{
    const QByteArray sql = remplir(enonce, valeurs, connexion.cleNoms());
    const QString nom = QString("TZeltoQuery.") + operation;
    if (canalOuvert(LOG_Full_SQL))
        writeLog(nom + " -> " + enonce.sql, LOG_Full_SQL);
    for (int essai = 0;; ++essai) {
        try {
            return connexion.envoyer(sql);
        } catch (const ErreurSQL &erreur) {
            writeLog(QString("%1 -> Except (cmpt=%2)").arg(nom).arg(essai));
            writeLog(nom + " -> Erreur sur la requete : " + enonce.sql + "\n" + erreur.detail, LOG_Err_SQL);
            if (essai == 1 || connexion.enTransaction) {
                writeLog(nom + " -> Except requete échouée 2x");
                throw ErreurSQL(QString("Erreur SQL ") + (operation[0] == 'O' ? "Open" : "Exec"), erreur.detail);
            }
            connexion.ReCreate();
        }
    }
}
} // namespace

void TZeltoQuery::Open(const Enonce &enonce, const Valeurs &valeurs)
{
    m_resultat = lancer(*m_connexion, "Open", enonce, valeurs);
    m_ligne = -1;
}

qint64 TZeltoQuery::ExecSQL(const Enonce &enonce, const Valeurs &valeurs)
{
    return QByteArray(PQcmdTuples(lancer(*m_connexion, "ExecSQL", enonce, valeurs).get())).toLongLong();
}

bool TZeltoQuery::suivante()
{
    return ++m_ligne < nombre();
}

int TZeltoQuery::nombre() const
{
    return PQntuples(m_resultat.get());
}

int TZeltoQuery::indice(const char *colonne) const
{
    const int n = PQnfields(m_resultat.get());
    for (int i = 0; i < n; ++i)
        if (qstricmp(PQfname(m_resultat.get(), i), colonne) == 0)
            return i;
    throw Erreur(QString("Colonne absente : %1").arg(colonne));
}

bool TZeltoQuery::estNul(int colonne) const
{
    return PQgetisnull(m_resultat.get(), m_ligne, colonne);
}

static QByteArray valeurBrute(const pg_result *resultat, int ligne, int colonne)
{
    return QByteArray::fromRawData(PQgetvalue(resultat, ligne, colonne), PQgetlength(resultat, ligne, colonne));
}

QString TZeltoQuery::texte(int colonne) const
{
    return QString::fromUtf8(valeurBrute(m_resultat.get(), m_ligne, colonne));
}

qint64 TZeltoQuery::entier(int colonne) const
{
    return valeurBrute(m_resultat.get(), m_ligne, colonne).toLongLong();
}

double TZeltoQuery::reel(int colonne) const
{
    return valeurBrute(m_resultat.get(), m_ligne, colonne).toDouble();
}

bool TZeltoQuery::booleen(int colonne) const
{
    return valeurBrute(m_resultat.get(), m_ligne, colonne) == "t";
}

QDateTime TZeltoQuery::date(int colonne) const
{
    const QString texte = this->texte(colonne);
    return dateHeure(QDate::fromString(texte.left(10), "yyyy-MM-dd"),
                     texte.size() > 10 ? QTime::fromString(texte.mid(11, 8), "HH:mm:ss") : QTime(0, 0));
}

QByteArray TZeltoQuery::octets(int colonne) const
{
    return QByteArray::fromHex(valeurBrute(m_resultat.get(), m_ligne, colonne).mid(2));
}
