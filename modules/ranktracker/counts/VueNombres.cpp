#include "modules/ranktracker/counts/VueNombres.h"

#include "controls/TZeltoTitreGraphique.h"
#include "displaykit/zones/TPanelHaut.h"
#include "modules/ranktracker/TFrameTABPosit.h"
#include "modules/ranktracker/counts/CourbesNombres.h"
#include "modules/ranktracker/counts/TableauNombres.h"
#include "resources/texts/VariableText.h"
#include "resources/texts/screens/TextesPositions.h"
#include "resources/texts/screens/TextesVues.h"

VueNombres::VueNombres(TFrameTABPosit &ecran) : VueModule(ecran, TextesPositions::Onglets::nombres())
{
    construireHaut(VariableText::VueTops::titreTableau(), ttg_orange);
    panelHaut()->setBoutonDroit(creerBascule({TextesVues::tableau(), TextesVues::graphique()}));
    auto *tableau = ajouterPartie(new TableauNombres(ecran));
    auto *courbes = ajouterPartie(new CourbesNombres(ecran));
    connect(tableau, &TableauNombres::colonnesChangees, courbes, &PartieVue::marquer);
}

void VueNombres::partieChoisie(int partie)
{
    titre()->SetCaption(partie == 0 ? VariableText::VueTops::titreTableau() : VariableText::VueTops::titreGraphique());
}
