#include "modules/backlinks/TFrameNOTO.h"

#include "displaykit/travailler.h"
#include "modules/backlinks/PopupLiens.h"
#include "modules/backlinks/ProgressionLiens.h"
#include "modules/backlinks/VueSources.h"
#include "modules/backlinks/VueTendance.h"
#include "modules/backlinks/VueTrouverLiens.h"
#include "modules/backlinks/analysis/VueAnalyseLiens.h"
#include "resources/texts/VariableTexteCommunes.h"

static RapportLiens::Ptr lire(SourceRequetes &base, const IdsRapport &ids, bool)
{
    return RapportLiens::charger(base, ids);
}

TFrameNOTO::TFrameNOTO(ServicesModule &services, QWidget *parent)
    : EcranDe(services, NomModulePop(), lire, nullptr, parent)
{
    ajouterVues<VueTendance, VueSources, VueAnalyseLiens, VueTrouverLiens>(*this);
    setPanneauProgression(new ProgressionLiens(services));
}

QList<Choix> TFrameNOTO::choixSites() const
{
    QList<Choix> sites;
    for (int site = 0; site < rapport()->sites().size(); ++site)
        sites.append({rapport()->nomSite(site), rapport()->sites()[site].id});
    return sites;
}

void TFrameNOTO::montrerLiens(const ContenuPopupLiens &contenu)
{
    if (!m_popup)
        m_popup = new PopupLiens(this);
    surEcranNet(this, [this, contenu] { m_popup->Afficher(hote(), contenu); });
}

void TFrameNOTO::rapportPose(bool)
{
    if (m_popup && m_popup->EstAffiche())
        m_popup->Fermer();
}
