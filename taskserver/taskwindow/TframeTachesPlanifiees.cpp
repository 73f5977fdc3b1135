#include "taskserver/taskwindow/TframeTachesPlanifiees.h"

#include "controls/TextesAffichage.h"
#include "displaykit/apparenceAnalyse.h"
#include "displaykit/tables/TGestionnaireTableau.h"
#include "resources/texts/screens/TextesTaches.h"
#include "taskserver/queue/tachesServeur.h"

enum Colonne { DATE, ANALYSE, ECHEANCE };

TframeTachesPlanifiees::TframeTachesPlanifiees(QWidget *parent)
    : TableauTaches(
          A_VENIR, {TextesTaches::colonneDate(), TextesTaches::colonneAnalyse(), TextesTaches::colonneDepuis()}, parent)
{
    m_tableau->AjouterColonneLargeurFixe(DATE, 150);
    m_tableau->AjouterColonneLargeurFixe(ECHEANCE, 160);
    m_tableau->SetColonneExtensible(ANALYSE);
}

void TframeTachesPlanifiees::montrer(const QList<TTachePlanifiees> &taches)
{
    m_taches = taches;
    remplir();
}

void TframeTachesPlanifiees::remplir()
{
    m_montrees.clear();
    QList<QStringList> lignes;
    for (const TTachePlanifiees &tache : std::as_const(m_taches)) {
        if (tache.ids.profil == TACHE_GWT || !dansPeriode(tache.date))
            continue;
        m_montrees.append(tache);
        lignes.append({tache.date.toString("dd/MM/yyyy HH:mm"), tache.nomProfil, TexteDateRelative(tache.date)});
    }
    poser(lignes);
}

Cellule TframeTachesPlanifiees::cellule(int colonne, int ligne) const
{
    const TTachePlanifiees tache = m_montrees.value(ligne);
    if (colonne == ANALYSE)
        return CustomCellDrawURL(apparenceAnalyse(tache.genre).icone, 0, texte(colonne, ligne), tache.nomProjet);
    return CustomCellDraw(texte(colonne, ligne), CelluleTexte);
}
