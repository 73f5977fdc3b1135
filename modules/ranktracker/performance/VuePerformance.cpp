#include "modules/ranktracker/performance/VuePerformance.h"

#include "modules/ranktracker/TFrameTABPosit.h"
#include "modules/ranktracker/performance/PerformanceMotsCles.h"
#include "modules/ranktracker/performance/PerformancePages.h"
#include "modules/ranktracker/performance/PerformanceSites.h"
#include "resources/texts/screens/TextesPositions.h"

VuePerformance::VuePerformance(TFrameTABPosit &ecran) : VueModule(ecran, TextesPositions::Onglets::performance())
{
    construireHaut({TextesPositions::performanceSites(), TextesPositions::performanceMotsCles(),
                    TextesPositions::performancePages()});
    ajouterPartie(new PerformanceSites(ecran));
    ajouterPartie(new PerformanceMotsCles(ecran));
    ajouterPartie(new PerformancePages(ecran));
}
