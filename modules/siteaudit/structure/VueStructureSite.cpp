/*
 * Builds the view from its four parts and keeps the row of choices in step with them. The PageRank
 * part comes last because its choice comes and goes with the report.
 */
#include "modules/siteaudit/structure/VueStructureSite.h"

#include "controls/TZeltoBTMultiple.h"
#include "modules/siteaudit/structure/DistanceAccueil.h"
#include "modules/siteaudit/structure/PagesParGroupe.h"
#include "modules/siteaudit/structure/PagesParPageRank.h"
#include "modules/siteaudit/structure/StructureRepertoires.h"
#include "resources/texts/screens/TextesSite.h"

VueStructureSite::VueStructureSite(EcranDe<RapportSite> &ecran) : VueModule(ecran, TextesSite::Onglets::structure())
{
    const QStringList choix{TextesSite::repertoires(), TextesSite::distance(), TextesSite::groupes()};
    TZeltoBTMultiple *bt_ListeDesPages = construireHaut(choix);
    // One shared reading is handed to the two parts that show the same data.
    const LecturePartagee<TInfoDPAGroupes> distances(&TInfoDPAGroupes::Charger);
    ajouterPartie(new StructureRepertoires(ecran));
    ajouterPartie(new DistanceAccueil(ecran, distances));
    ajouterPartie(new PagesParGroupe(ecran, distances));
    connect(ajouterPartie(new PagesParPageRank(ecran)), &PagesParPageRank::offerte, this, [=](bool offerte) {
        const int choisi = bt_ListeDesPages->ItemIndex();
        // The fourth choice is added at the end, so the first three keep their index and the
        // selection read before can be set again.
        bt_ListeDesPages->SetItems(offerte ? choix + QStringList{TextesSite::pageRanks()} : choix);
        bt_ListeDesPages->SetItemIndex(choisi);
    });
}
