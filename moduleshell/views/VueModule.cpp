#include "moduleshell/views/VueModule.h"

#include "controls/TLabelHTML.h"
#include "controls/TZeltoBTMultiple.h"
#include "controls/TZeltoTitreGraphique.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "moduleshell/views/EcranVues.h"

VueModule::VueModule(EcranVues &ecran, const QString &onglet) : m_ecran(ecran), m_onglet(onglet) {}

TPanelHaut *VueModule::panelHaut()
{
    if (!m_haut) {
        m_haut = m_ecran.zone().ajouterPanelHaut(new QWidget);
        m_sousTitre = new TLabelHTML;
        m_haut->ajouterLabelHTML(m_sousTitre);
        m_haut->panel()->hide();
    }
    return m_haut;
}

void VueModule::construireHaut(const QString &titre, TZeltoTypeTitreGraphique icone)
{
    m_titre = new TZeltoTitreGraphique(titre, icone);
    panelHaut()->ajouterTitre(m_titre);
}

TZeltoBTMultiple *VueModule::construireHaut(const QStringList &choix)
{
    panelHaut()->setBoutonMultiple(creerBascule(choix));
    return m_bascule;
}

TZeltoBTMultiple *VueModule::creerBascule(const QStringList &choix)
{
    m_bascule = new TZeltoBTMultiple(choix);
    m_bascule->SetItemIndex(0);
    connect(m_bascule, &TZeltoBTMultiple::onchange, this, [this] { choisirPartie(m_bascule->ItemIndex()); });
    return m_bascule;
}

void VueModule::adopterPartie(PartieVue *partie)
{
    partie->setParent(this);
    m_parties.append(partie);
    connect(partie, &PartieVue::sousTitreChange, this, &VueModule::majSousTitre);
}

// A part may read the report for it.
void VueModule::majSousTitre()
{
    if (m_sousTitre && m_montree)
        m_sousTitre->SetHTMLText(m_ecran.donnees() ? partie()->sousTitre() : QString());
}

void VueModule::montrer()
{
    m_montree = true;
    m_ecran.montrerHaut(m_haut);
    if (m_haut)
        m_haut->panel()->show();
    majSousTitre();
    partie()->montrer();
}

void VueModule::cacher()
{
    m_montree = false;
    if (m_haut)
        m_haut->panel()->hide();
    for (PartieVue *partie : m_parties)
        partie->cacher();
}

void VueModule::choisirPartie(int choix)
{
    if (choix < 0 || choix >= m_parties.size())
        return;
    partie()->cacher();
    m_partie = choix;
    if (m_bascule)
        m_bascule->SetItemIndex(choix);
    partieChoisie(choix);
    if (m_montree)
        montrer();
}
