/*
 * Keeps a filtered copy of the planned tasks, which remplir() narrows to the period and hands to
 * poser() as columns and a row count.
 */
#include "taskserver/taskwindow/TframeTachesPlanifiees.h"

#include "controls/TextesAffichage.h"
#include "taskserver/queue/tachesServeur.h"

TframeTachesPlanifiees::TframeTachesPlanifiees(QWidget *parent) : TableauTaches(A_VENIR, parent)
{
    // The base constructor can't reach this override, so the first fill is asked for here.
    remplir();
}

void TframeTachesPlanifiees::montrer(const QList<TTachePlanifiees> &taches)
{
    m_taches = taches;
    m_taches.removeIf([](const TTachePlanifiees &tache) { return tache.ids.profil == TACHE_GWT; });
    remplir();
}

void TframeTachesPlanifiees::remplir()
{
    // The cell function copies this list, so its rows outlive the call.
    const QList<TTachePlanifiees> taches = deLaPeriode(m_taches);
    poser(colonnes(taches) << ColonneTableau{.titre = TextesTaches::colonneDepuis(),
                                             .cellule = [=](int i) { return TexteDateRelative(taches[i].date); },
                                             .largeur = 160},
          taches.size());
}
