#include "runtime/database/Copie.h"

#include "resources/texts/screens/TextesErreurs.h"
#include "runtime/TGestionnaireLogKRVV4.h"
#include "runtime/database/TPool_ZeltoConnection.h"
#include "runtime/database/remplir.h"

#include <charconv>

static constexpr qsizetype PORTION = 64 * 1024;

Copie::Copie(Transaction &transaction, const Enonce &enonce, const Valeurs &valeurs)
    : m_connexion([&] {
          bool ouverte = false;
          return transaction.connexion(ouverte);
      }()),
      m_sql(enonce.sql)
{
    if (canalOuvert(LOG_Full_SQL))
        writeLog("Copie -> " + m_sql, LOG_Full_SQL);
    tenter([&] { m_connexion->commencerCopie(remplir(enonce, valeurs, m_connexion->cleNoms())); });
}

void Copie::tenter(const std::function<void()> &etape)
{
    try {
        etape();
    } catch (const ErreurSQL &erreur) {
        m_finie = true;
        writeLog(QString("Copie -> Erreur sur la requete : %1\n%2").arg(m_sql, erreur.detail), LOG_Err_SQL);
        throw ErreurSQL(TextesErreurs::sqlExec(), erreur.detail, erreur.etat);
    }
}

CopieEntrante::CopieEntrante(Transaction &transaction, const Enonce &enonce, const Valeurs &valeurs)
    : Copie(transaction, enonce, valeurs)
{
}

CopieEntrante::~CopieEntrante()
{
    if (m_finie)
        return;
    try {
        m_connexion->finirCopie("broken off");
    } catch (const ErreurSQL &) { // the very error that was asked for
    }
}

void CopieEntrante::ecrire(QByteArrayView octets)
{
    tenter([&] { m_connexion->ecrireCopie(octets); });
}

qint64 CopieEntrante::finir()
{
    qint64 lignes = 0;
    tenter([&] { lignes = m_connexion->finirCopie(); });
    m_finie = true;
    return lignes;
}

CopieSortante::CopieSortante(Transaction &transaction, const Enonce &enonce, const Valeurs &valeurs)
    : Copie(transaction, enonce, valeurs)
{
}

CopieSortante::~CopieSortante()
{
    if (m_finie)
        return;
    try {
        m_connexion->annuler();
        for (QByteArray enRoute; m_connexion->lireCopie(enRoute);)
            enRoute.resize(0);
        m_connexion->finirCopie();
    } catch (const ErreurSQL &) { // the very error that was asked for
    }
}

QByteArray CopieSortante::lire()
{
    QByteArray lignes;
    tenter([&] {
        while (!m_finie && lignes.size() < PORTION) {
            if (m_connexion->lireCopie(lignes)) {
                ++m_lignes;
            } else {
                m_connexion->finirCopie(); // tells an end from a failure
                m_finie = true;
            }
        }
    });
    return lignes;
}

LignesCopie &LignesCopie::champ(QByteArrayView valeur)
{
    m_octets.append(valeur).append('\t');
    return *this;
}

LignesCopie &LignesCopie::entier(qint64 valeur)
{
    char chiffres[20];
    return champ({chiffres, std::to_chars(chiffres, std::end(chiffres), valeur).ptr});
}

LignesCopie &LignesCopie::reel(float valeur)
{
    char chiffres[20];
    return champ({chiffres, std::to_chars(chiffres, std::end(chiffres), valeur).ptr});
}

LignesCopie &LignesCopie::texteUtf8(QByteArrayView valeur)
{
    const auto special = [](char c) { return c == '\\' || c == '\t' || c == '\n' || c == '\r' || c == '\0'; };
    const char *debut = valeur.begin();
    for (const char *p; (p = std::find_if(debut, valeur.end(), special)) != valeur.end(); debut = p + 1) {
        m_octets.append(debut, p - debut);
        if (*p != '\0')
            m_octets.append('\\').append(*p == '\t' ? 't' : *p == '\n' ? 'n' : *p == '\r' ? 'r' : '\\');
    }
    return champ({debut, valeur.end()});
}

qint64 copier(Transaction &transaction, const Enonce &enonce, const Valeurs &valeurs, const LignesCopie &lignes)
{
    CopieEntrante copie(transaction, enonce, valeurs);
    copie.ecrire(lignes.octets());
    return copie.finir();
}
