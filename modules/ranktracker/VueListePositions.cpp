/*
 * Sets up the view with the table of positions and the chart of positions over time, with a switch
 * between them. Part 0 is the table and part 1 the chart, in the order of the switch's captions.
 * An incomplete report leaves the table alone.
 */
#include "modules/ranktracker/VueListePositions.h"

#include "controls/TZeltoBTMultiple.h"
#include "controls/TZeltoTitreGraphique.h"
#include "displaykit/zones/TPanelHaut.h"
#include "modules/ranktracker/CourbesPositions.h"
#include "modules/ranktracker/TFrameTABPosit.h"
#include "modules/ranktracker/TableauPositions.h"
#include "resources/texts/VariableText.h"
#include "resources/texts/screens/TextesPositions.h"

VueListePositions::VueListePositions(TFrameTABPosit &ecran) : VuePositions(ecran)
{
    construireHaut(VariableText::Graphiques::detailPositions(), ttg_rouge);
    bt_ListePositions_Switch =
        creerBascule({TextesPositions::TableauGraphique::tableau(), TextesPositions::TableauGraphique::graphique()});
    panelHaut()->setBoutonDroit(bt_ListePositions_Switch);
    // A position's popup draws as deep as the chart.
    ajouterPartie(new TableauPositions(
        ecran, [this] { return static_cast<const CourbesPositions *>(parties().last())->profondeur(); }));
    // The chart must stay the last part added: the function given to the table casts
    // parties().last() to it when called.
    ajouterPartie(new CourbesPositions(ecran));
}

QString VueListePositions::onglet() const
{
    return TextesPositions::Onglets::listePositions();
}

void VueListePositions::rapportCharge()
{
    const bool complet = ecran().rapport()->complet;
    bt_ListePositions_Switch->setVisible(complet);
    // With the switch hidden the user couldn't leave the chart, so the table is chosen for them.
    if (!complet)
        choisirPartie(0);
}

void VueListePositions::partieChoisie(int partie)
{
    titre()->SetCaption(partie == 0 ? VariableText::Graphiques::detailPositions()
                                    : VariableText::Graphiques::evolutionPositions());
}
