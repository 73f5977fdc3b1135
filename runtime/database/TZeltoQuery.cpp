#include "runtime/TGestionnaireLogKRVV4.h"
#include "runtime/database/TPool_ZeltoConnection.h"
#include "runtime/database/remplir.h"
#include "runtime/dateHeure.h"

#include "resources/texts/screens/TextesErreurs.h"

#include <libpq-fe.h>

ErreurSQL::ErreurSQL(const QString &echec, const QString &detail, const QByteArray &etat)
    : Erreur(remplir(TextesErreurs::avecCause(), {{"ERREUR", echec}, {"CAUSE", cause(detail, etat)}})), detail(detail),
      etat(etat)
{
}

// The server's words for a full disk name a file and a number of bytes.
QString ErreurSQL::cause(const QString &detail, const QByteArray &etat)
{
    return etat == "53100" ? TextesErreurs::disqueDeLaBase() : detail;
}

bool ErreurSQL::passagere() const
{
    // No connection, too little room, an operator's doing, trouble of the system.
    return !annulee() && QByteArrayList{"08", "53", "57", "58"}.contains(etat.left(2));
}

TZeltoQuery::TZeltoQuery(std::shared_ptr<TPool_ZeltoConnection> connexion) : m_connexion(std::move(connexion))
{
    alerter("TPool_ZeltoConnection.getNewQuery");
}

TZeltoQuery::TZeltoQuery(TZeltoQuery &&) noexcept = default;

TZeltoQuery::~TZeltoQuery()
{
    if (!m_connexion)
        return;
    alerter("TZeltoQuery.Destroy");
    m_connexion->rendre();
}

// A foreign thread is no error, since a connection answers one thread after the other; but it is a slip.
void TZeltoQuery::alerter(const char *ou) const
{
    if (!m_connexion->estProprietaire())
        writeLog(QString(ou) + " -> ALERT");
}

// `suite` and `fin` are what the log says after a failure, `texte` what the caller gets.
std::shared_ptr<pg_result> TZeltoQuery::lancer(const char *nom, const char *suite, const char *fin,
                                               const QString &texte, const Enonce &enonce, const Valeurs &valeurs)
{
    const QByteArray sql = remplir(enonce, valeurs, m_connexion->cleNoms());
    if (canalOuvert(LOG_Full_SQL))
        writeLog(QString(nom) + " -> " + enonce.sql, LOG_Full_SQL);
    alerter(nom);
    for (int essai = 0;; ++essai) {
        try {
            return m_connexion->envoyer(sql);
        } catch (const ErreurSQL &erreur) {
            writeLog(QString("%1 -> Except%2 (cmpt=%3)").arg(nom, suite).arg(essai));
            writeLog(QString("%1 -> Erreur sur la requete : %2\nErreurSQL error raised, with message : %3")
                         .arg(nom, enonce.sql, erreur.detail),
                     LOG_Err_SQL);
            if (m_connexion->enTransaction() || erreur.annulee())
                throw ErreurSQL(texte, erreur.detail, erreur.etat);
            if (essai == 1) {
                writeLog(QString(fin) + " -> Except requete échouée 2x");
                throw ErreurSQL(texte, erreur.detail, erreur.etat);
            }
            m_connexion->ReCreate();
        }
    }
}

void TZeltoQuery::Open(const Enonce &enonce, const Valeurs &valeurs)
{
    m_resultat = lancer("TZeltoQuery.Open", "", "TZeltoQuery.Open", TextesErreurs::sqlOpen(), enonce, valeurs);
    m_ligne = -1;
}

qint64 TZeltoQuery::ExecSQL(const Enonce &enonce, const Valeurs &valeurs)
{
    const auto resultat =
        lancer("TZeltoQuery.ExecSQL", " type:2", "TZeltoQuery.Exec", TextesErreurs::sqlExec(), enonce, valeurs);
    return QByteArray(PQcmdTuples(resultat.get())).toLongLong();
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
