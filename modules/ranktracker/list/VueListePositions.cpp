#include "modules/ranktracker/list/VueListePositions.h"

#include "controls/TZeltoBTMultiple.h"
#include "controls/TZeltoTitreGraphique.h"
#include "displaykit/zones/TPanelHaut.h"
#include "modules/ranktracker/TFrameTABPosit.h"
#include "modules/ranktracker/list/CourbesPositions.h"
#include "modules/ranktracker/list/TableauPositions.h"
#include "resources/texts/VariableText.h"
#include "resources/texts/screens/TextesPositions.h"
#include "resources/texts/screens/TextesVues.h"

VueListePositions::VueListePositions(TFrameTABPosit &ecran)
    : VueModule(ecran, TextesPositions::Onglets::listePositions())
{
    construireHaut(VariableText::Graphiques::detailPositions(), ttg_rouge);
    bt_ListePositions_Switch = creerBascule({TextesVues::tableau(), TextesVues::graphique()});
    panelHaut()->setBoutonDroit(bt_ListePositions_Switch);
    // A position's popup draws as deep as the chart.
    ajouterPartie(new TableauPositions(
        ecran, [this] { return static_cast<const CourbesPositions *>(parties().last())->profondeur(); }));
    ajouterPartie(new CourbesPositions(ecran));
}

void VueListePositions::rapportCharge()
{
    bt_ListePositions_Switch->setVisible(ecran().complet());
    if (!ecran().complet())
        choisirPartie(0);
}

void VueListePositions::partieChoisie(int partie)
{
    titre()->SetCaption(partie == 0 ? VariableText::Graphiques::detailPositions()
                                    : VariableText::Graphiques::evolutionPositions());
}
