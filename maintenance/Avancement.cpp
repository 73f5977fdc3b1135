/*
 * Keeps the count behind a percentage and the name of the current step, which is read and written
 * under a mutex. A stop request takes effect at the next avancer, which throws before it counts.
 */
#include "maintenance/Avancement.h"

#include "projects/progression.h"
#include "resources/texts/VariableTexteCommunes.h"

void Avancement::commencer(qint64 total)
{
    m_fait = 0;
    m_total = total;
}

void Avancement::avancer(qint64 pas)
{
    if (m_arret)
        throw Erreur(TexteSauvegarde::annulee());
    m_fait += pas;
}

void Avancement::decrire(const QString &etape)
{
    const QMutexLocker garde(&m_verrou);
    m_etape = etape;
}

int Avancement::pourcent() const
{
    return std::min(100, pourcentage(m_fait, m_total));
}

QString Avancement::etape() const
{
    const QMutexLocker garde(&m_verrou);
    return m_etape;
}
