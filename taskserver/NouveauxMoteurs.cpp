#include "taskserver/NouveauxMoteurs.h"

#include "collection/engines/MiseAJourMoteurs.h"

static const int PAUSE_MAX = 3600 * 1000;

NouveauxMoteurs::NouveauxMoteurs(std::function<ParametresProxy()> proxy, int pause)
    : m_proxy(std::move(proxy)), m_pause(pause)
{
    m_reprise.setSingleShot(true);
    connect(&m_reprise, &QTimer::timeout, this, &NouveauxMoteurs::chercher);
}

void NouveauxMoteurs::chercher()
{
    m_demande.lancer<Moteurs>([proxy = m_proxy()] { return telechargerMoteurs(proxy); },
                              [this](const Moteurs &moteurs) {
                                  m_recus = moteurs;
                                  if (moteurs) // else the settings name no service
                                      emit arrives();
                              },
                              [this](const QString &) { // the log has it
                                  m_reprise.start(m_pause);
                                  m_pause = std::min(m_pause * 6, PAUSE_MAX);
                              });
}
