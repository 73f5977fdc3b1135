/*
 * Loads the scores of a profile's reports in a job and tells the views when the outcome is known.
 * Requests end in lancerCalculScore(), which also handles failure by starting the timer that calls
 * it again. Dropping the scores starts no work unless a job is running.
 */
#include "modules/ranktracker/TthreadScore.h"

#include "displaykit/TthreadCalculDeporter.h"
#include "results/positions/scores.h"

TthreadScore::TthreadScore(const ServicesModule &services, QObject *parent) : QObject(parent), m_services(services)
{
    m_reprise.setSingleShot(true);
    connect(&m_reprise, &QTimer::timeout, this, &TthreadScore::lancerCalculScore);
}

void TthreadScore::changer(const IdsRapport &ids)
{
    m_ids = ids;
    m_rapports.clear();
    perimer();
}

void TthreadScore::perimer()
{
    m_prets = false;
    m_essais = 0;
    m_erreur.clear();
    m_reprise.stop();
    // The running job may rest on outdated data, so a newer one has to follow it.
    if (enCours())
        lancerCalculScore();
}

void TthreadScore::completer()
{
    if (m_prets || enCours())
        lancerCalculScore();
}

void TthreadScore::demander()
{
    // A pending retry counts as a request; asking again doesn't bring it forward.
    if (!m_prets && !enCours() && !m_reprise.isActive())
        lancerCalculScore();
}

void TthreadScore::lancerCalculScore()
{
    m_calcul.lancer<TTabPositionnement_Score>(
        [base = m_services.base, ids = m_ids] {
            return ChargerRapportsScores(*base, ids, &TthreadCalculDeporter::arretDemande);
        },
        [this](const TTabPositionnement_Score &rapports) { m_rapports = rapports; },
        [this](const QString &erreur) {
            m_prets = erreur.isEmpty();
            // Failures one and two retry after 250 ms without a signal; the third stores the
            // error, plans a later try and emits.
            if (!m_prets && ++m_essais < 3)
                return m_reprise.start(250);
            m_erreur = erreur;
            if (!m_prets)
                m_reprise.start(intervalleEssais);
            emit change();
        });
}
