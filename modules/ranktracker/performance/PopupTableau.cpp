#include "modules/ranktracker/performance/PopupTableau.h"

#include "controls/TextesAffichage.h"
#include "displaykit/zones/VueResultat.h"
#include "resources/texts/screens/TextesPositions.h"

PopupTableau::PopupTableau(QWidget *proprietaire)
    : TpopUpModelGenerique(proprietaire), m_tableau(new TableauCases(nullptr, TableauSimple, true, this))
{
    auto *Panel_contenu = new QWidget;
    setTypeFond(tpf_blanc);
    setPanelContenu(Panel_contenu);
    SetVueTableau(Panel_contenu, m_tableau->grille(), m_tableau->creerBande());
    static_cast<VueResultat *>(VueAttachee())->setMessage(TextesPositions::aucunResultat());
}

void PopupTableau::montrer(QWidget *hote, const QString &titre, TableauCases::Contenu contenu)
{
    setTitre(ColorerGras1(titre));
    m_tableau->remplir(std::move(contenu));
    AfficherPleineZone(hote);
}
