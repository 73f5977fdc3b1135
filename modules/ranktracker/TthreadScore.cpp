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
    ++m_demande;
    m_prets = false;
    m_essais = 0;
    m_erreur.clear();
    m_reprise.stop();
}

void TthreadScore::demander()
{
    if (!m_prets && !m_enCours && !m_reprise.isActive())
        lancerCalculScore();
}

void TthreadScore::lancerCalculScore()
{
    m_enCours = true;
    m_servie = m_demande;
    auto rapports = std::make_shared<TTabPositionnement_Score>();
    TthreadCalculDeporter::Etapes etapes;
    etapes.calcul = [rapports, base = m_services.base, ids = m_ids] {
        *rapports = ChargerRapportsScores(*base, ids, &TthreadCalculDeporter::arretDemande);
    };
    etapes.affichage = [this, rapports] {
        if (m_servie == m_demande)
            m_rapports = *rapports;
    };
    etapes.fin = [this](const QString &erreur) { finChargement(erreur); };
    TthreadCalculDeporter::lancer(this, std::move(etapes));
}

void TthreadScore::finChargement(const QString &erreur)
{
    m_enCours = false;
    if (m_servie != m_demande) // asked again meanwhile
        return lancerCalculScore();
    if (erreur.isEmpty()) {
        m_prets = true;
        m_erreur.clear();
    } else if (++m_essais < 3) {
        m_reprise.start(250);
        return;
    } else {
        m_erreur = erreur;
        m_reprise.start(intervalleEssais);
    }
    emit change();
}
