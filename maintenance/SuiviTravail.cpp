/*
 * Shares the state of a long work between its thread and those that watch it: the counters and the
 * stop flag are atomic, the texts go through one mutex.
 */
#include "maintenance/SuiviTravail.h"

#include "projects/progression.h"
#include "resources/texts/VariableTexteCommunes.h"

void SuiviTravail::commencer(qint64 total)
{
    // The stop flag is left alone, so a stop asked for before the count begins still holds.
    m_fait = 0;
    m_total = total;
}

void SuiviTravail::avancer(qint64 pas)
{
    // With a step of 0 this is a pure check for the stop.
    if (m_arret)
        throw Erreur(TexteSauvegarde::annulee());
    m_fait += pas;
}

void SuiviTravail::decrire(const QString &etape)
{
    const QMutexLocker garde(&m_verrou);
    m_etape = etape;
}

void SuiviTravail::avertir(const QString &avis)
{
    const QMutexLocker garde(&m_verrou);
    m_avis << avis;
}

QString SuiviTravail::avis() const
{
    const QMutexLocker garde(&m_verrou);
    return m_avis.join('\n');
}

int SuiviTravail::pourcent() const
{
    return std::min(100, pourcentage(m_fait, m_total));
}

QString SuiviTravail::etape() const
{
    const QMutexLocker garde(&m_verrou);
    return m_etape;
}
