/*
 * Ties the rank tracking report to its views and to the visibility scores. The two free functions
 * tell the base class how to read a report and how to renew the pieces a change touches. The hooks
 * for a report set, shown or changed steer TthreadScore, whose signal comes back to suivreScores()
 * to refresh the parts that show scores. While a report is incomplete, progress starts a timer
 * that reads it again.
 */
#include "modules/ranktracker/TFrameTABPosit.h"

#include "modules/ranktracker/PartiePositions.h"
#include "modules/ranktracker/TthreadScore.h"
#include "modules/ranktracker/best/VueMeilleures.h"
#include "modules/ranktracker/counts/VueNombres.h"
#include "modules/ranktracker/detail/VueAnalyser.h"
#include "modules/ranktracker/list/VueListePositions.h"
#include "modules/ranktracker/performance/VuePerformance.h"
#include "modules/ranktracker/presence/VuePresence.h"
#include "modules/ranktracker/score/VueScore.h"
#include "resources/texts/VariableText.h"
#include "resources/texts/screens/TextesPositions.h"

namespace {
RapportPositions::Ptr lire(SourceRequetes &base, const IdsRapport &ids, bool complet)
{
    return RapportPositions::charger(base, ids, complet, VariableText::Libelles::tous());
}

RapportPositions::Ptr modifier(SourceRequetes &base, const RapportPositions::Ptr &ancien, Changements changements)
{
    // Each step works on the result of the one before, so several flags in one call add up. With
    // none of them set the old report comes back.
    RapportPositions::Ptr rapport = ancien;
    if (changements & Changement::GroupesMC)
        rapport = rapport->avecGroupesMC(base);
    if (changements & Changement::GroupesURL)
        rapport = rapport->avecGroupesURL(base);
    if (changements & TousPoids)
        rapport = rapport->avecPonderations(base);
    return rapport;
}

bool utiliseScores(const PartieVue *partie)
{
    // The cast is unchecked: the parts of this screen's views have to derive from PartiePositions.
    return static_cast<const PartiePositions *>(partie)->utiliseScores();
}
} // namespace

TFrameTABPosit::TFrameTABPosit(ServicesModule &services, QWidget *parent)
    : EcranDe(services, TextesPositions::titreMessage(), lire, modifier, parent),
      m_scores(new TthreadScore(services, this))
{
    ajouterVues<VueListePositions, VueScore, VueMeilleures, VueNombres, VuePresence, VuePerformance, VueAnalyser>(
        *this);

    connect(m_scores, &TthreadScore::change, this, &TFrameTABPosit::suivreScores);
    // Progress comes in bursts.
    m_relecture.setSingleShot(true);
    m_relecture.setInterval(1000);
    connect(&m_relecture, &QTimer::timeout, this, [this] {
        // When relire() returns false the timer starts over, so the next try comes a second later.
        // A complete report ends the cycle.
        if (!complet() && !relire())
            m_relecture.start();
    });
}

bool TFrameTABPosit::occupe() const
{
    // Scores being renewed while usable ones are at hand don't make the screen busy.
    return EcranDe::occupe() || (m_scores->enCours() && !m_scores->prets());
}

void TFrameTABPosit::progression(int pourcent)
{
    // A running timer is left alone; restarting it at each call would put the reading off as long
    // as progress keeps coming.
    if (pourcent < 100 && !complet() && !m_relecture.isActive())
        m_relecture.start();
}

void TFrameTABPosit::rapportPose(bool)
{
    if (complet())
        m_scores->changer({ids().projet, ids().profil});
}

// The scores are worked out while the user reads the first view.
void TFrameTABPosit::rapportMontre()
{
    if (complet())
        m_scores->demander();
}

void TFrameTABPosit::changementsAppliques(Changements changements)
{
    // Another finished report leaves the known scores usable, whereas changed weights below make
    // them void.
    if (changements & Changement::Rapports)
        m_scores->completer();
    if (!(changements & TousPoids))
        return;
    m_scores->perimer();
    suivreScores();
}

void TFrameTABPosit::suivreScores()
{
    for (PartieVue *partie : parties())
        if (m_scores->prets() && utiliseScores(partie))
            partie->marquer();
    // Done even without scores, because the signal also comes after failed tries and the view then
    // has to leave its old state.
    if (vueMontree() && utiliseScores(vueMontree()->partie()))
        remontrer();
}
