#include "modules/ranktracker/performance/PopupTableau.h"

#include "controls/TextesAffichage.h"
#include "displaykit/zones/VueResultat.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/screens/TextesPositions.h"

PopupTableau::PopupTableau(QWidget *proprietaire) : TpopUpModelGenerique(proprietaire)
{
    auto *Panel_contenu = new QWidget;
    setTypeFond(tpf_blanc);
    setPanelContenu(Panel_contenu);
    SetVueTableau(Panel_contenu, m_tableau.grille, bandeCopie(m_tableau.grille));
    static_cast<VueResultat *>(VueAttachee())->setMessage(TextesPositions::aucunResultat());
}

void PopupTableau::montrer(QWidget *hote, const QString &titre, const QList<ColonneTableau> &colonnes, qsizetype lignes)
{
    setTitre(ColorerGras1(titre));
    m_tableau.remplir(colonnes, lignes);
    AfficherPleineZone(hote);
    m_tableau.grille->remonter();
}
