/*
 * Common frame of the views: a top panel with title and subtitle, and parts of which one is shown
 * at a time. A view calls construireHaut() and adds its parts before it is shown, as montrer()
 * uses both. The switch, if there is one, leads to choisirPartie().
 */
#include "modules/ranktracker/VuePositions.h"

#include "controls/TLabelHTML.h"
#include "controls/TZeltoBTMultiple.h"
#include "controls/TZeltoTitreGraphique.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/ranktracker/PartieVue.h"
#include "modules/ranktracker/TFrameTABPosit.h"

VuePositions::VuePositions(TFrameTABPosit &ecran) : m_ecran(ecran) {}

void VuePositions::construireHaut(const QString &titre, TZeltoTypeTitreGraphique icone)
{
    m_haut = m_ecran.zone().ajouterPanelHaut(new QWidget);
    m_titre = new TZeltoTitreGraphique(titre, icone);
    m_haut->ajouterTitre(m_titre);
    m_sousTitre = new TLabelHTML;
    m_haut->ajouterLabelHTML(m_sousTitre);
    // Hidden until montrer(); choisirPartie() reads this state to tell whether the view is on
    // screen.
    m_haut->panel()->hide();
}

void VuePositions::ajouterPartie(PartieVue *partie)
{
    partie->setParent(this);
    m_parties.append(partie);
    connect(partie, &PartieVue::sousTitreChange, this, &VuePositions::majSousTitre);
}

TZeltoBTMultiple *VuePositions::creerBascule(const QStringList &choix)
{
    m_bascule = new TZeltoBTMultiple(choix);
    m_bascule->SetItemIndex(0);
    connect(m_bascule, &TZeltoBTMultiple::onchange, this, [this] { choisirPartie(m_bascule->ItemIndex()); });
    return m_bascule;
}

void VuePositions::majSousTitre()
{
    m_sousTitre->SetHTMLText(partie()->sousTitre());
}

void VuePositions::montrer()
{
    m_haut->panel()->show();
    majSousTitre();
    partie()->montrer();
}

void VuePositions::cacher()
{
    m_haut->panel()->hide();
    for (PartieVue *partie : m_parties)
        partie->cacher();
}

void VuePositions::choisirPartie(int choix)
{
    if (choix < 0 || choix >= m_parties.size())
        return;
    // The old part is hidden while m_partie still points to it.
    partie()->cacher();
    m_partie = choix;
    if (m_bascule)
        m_bascule->SetItemIndex(choix);
    partieChoisie(choix);
    // In a view that isn't on screen the choice is only noted; the next montrer() shows it.
    if (!m_haut->panel()->isHidden())
        montrer();
}
