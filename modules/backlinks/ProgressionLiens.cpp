#include "modules/backlinks/ProgressionLiens.h"

#include "moduleshell/ServicesModule.h"
#include "projects/taches.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesBacklinks.h"

#include <QLabel>
#include <QVBoxLayout>

ProgressionLiens::ProgressionLiens(ServicesModule &services)
    : PanneauProgression(BarreProgression::Popularite), m_services(services)
{
    const QString titres[] = {TextesBacklinks::progressionMoteur(), TextesBacklinks::progressionPages(),
                              TextesBacklinks::progressionPageRanks()};
    auto *Panel_ProgCompl = new QWidget;
    auto *lignes = new QVBoxLayout(Panel_ProgCompl);
    lignes->setContentsMargins(90, 20, 90, 0);
    for (size_t i = 0; i < m_phases.size(); ++i) {
        m_phases[i] = {new BarreProgression(BarreProgression::PopularitePetite, Qt::white), new QLabel};
        auto *titre = new QHBoxLayout;
        titre->addSpacing(8);
        titre->addWidget(new QLabel(titres[i]));
        titre->addWidget(m_phases[i].compte, 1);
        lignes->addLayout(titre);
        lignes->addWidget(m_phases[i].barre);
        lignes->addSpacing(20);
    }
    ajouterDetail(Panel_ProgCompl);
}

void ProgressionLiens::ouvrir(const IdsRapport &ids, bool avecPrecedent)
{
    PanneauProgression::ouvrir(ids, avecPrecedent);
    m_ids = ids;
    m_lecture.couper();
    for (const Phase &phase : m_phases) {
        phase.barre->setPourcent(0);
        phase.compte->clear();
    }
    relire();
}

void ProgressionLiens::progression(int pourcent)
{
    PanneauProgression::progression(pourcent);
    relire();
}

void ProgressionLiens::relire()
{
    m_aRelire = m_lecture.enCours();
    if (m_aRelire)
        return;
    m_lecture.lancer<ProgressionNoto>(
        [base = m_services.base, ids = m_ids] { return ActionenCours_ProgressionNoto(*base, ids); },
        [this](const ProgressionNoto &lue) {
            for (size_t i = 0; i < m_phases.size(); ++i) {
                m_phases[i].barre->setPourcent(lue.pourcent[i]);
                m_phases[i].compte->setText(lue.texte[i]);
            }
        },
        [this](const QString &erreur) {
            for (const Phase &phase : m_phases) {
                phase.compte->setToolTip(erreur.toHtmlEscaped());
                if (!erreur.isEmpty())
                    phase.compte->setText(TexteEtatValeur::nonDisponible());
            }
            if (m_aRelire)
                relire();
        });
}
