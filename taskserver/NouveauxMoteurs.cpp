#include "taskserver/NouveauxMoteurs.h"

#include "collection/engines/MiseAJourMoteurs.h"

static const int PAUSE_MAX = 3600 * 1000;

NouveauxMoteurs::NouveauxMoteurs(std::function<ParametresProxy()> proxy, std::shared_ptr<ControleReseau> reseau,
                                 int pause)
    : m_proxy(std::move(proxy)), m_reseau(std::move(reseau)), m_pause(pause)
{
    m_reprise.setSingleShot(true);
    connect(&m_reprise, &QTimer::timeout, this, &NouveauxMoteurs::chercher);
}

void NouveauxMoteurs::chercher()
{
    m_demande.lancer<Moteurs>([proxy = m_proxy(), reseau = m_reseau] { return telechargerMoteurs(proxy, *reseau); },
                              [this](const Moteurs &moteurs) {
                                  m_recus = moteurs;
                                  m_faute.clear();
                                  if (moteurs) // else the settings name no service
                                      emit arrives();
                              },
                              [this](const QString &faute) {
                                  // What follows in brackets is the library's, and may count milliseconds.
                                  const QString avant = std::exchange(m_faute, faute);
                                  if (avant.section(" (", 0, 0) != faute.section(" (", 0, 0))
                                      emit refuses();
                                  m_reprise.start(m_pause);
                                  m_pause = std::min(m_pause * 6, PAUSE_MAX);
                              });
}
