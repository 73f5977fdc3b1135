#pragma once

#include "displaykit/zones/TUneVueGraph.h"
#include "displaykit/zones/TUneVueGraphTableau.h"
#include "displaykit/zones/TUneVueTableau.h"
#include "displaykit/zones/TUneVueTableauGraph.h"
#include "displaykit/zones/TUneVueTableauGraphRep.h"
#include "displaykit/zones/TUneVueTableauImpliqueDoubleTabPage.h"
#include "displaykit/zones/TUneVueTableauImpliqueGraphe.h"
#include "displaykit/zones/TUneVueTableauImpliqueTab.h"
#include "displaykit/zones/TUneVueTableauNbPos.h"

#include <memory>
#include <vector>

// One page of a result screen: its views fill it, one at a time.
class TUnPanelContenu
{
public:
    TUnPanelContenu(TGestionnairePositionnementZone *gestionnaire, QWidget *panel);

    QWidget *panel() const { return m_panel; }
    void setVisible(bool visible);
    int nombre() const { return int(m_vues.size()); }
    TUneVue *vue(int index) const;

    // Controls that a view does without are given as nullptr.
    TUneVueTableau *ajouterVueTableau(QWidget *conteneur, Grille *grille, QWidget *bandeBas,
                                      TZeltoBandeauMessage *bandeau);
    TUneVueGraph *ajouterVueGraph(QWidget *conteneur, QWidget *graphique, QWidget *bandeBas,
                                  TZeltoBandeauMessage *bandeau);
    TUneVueTableauImpliqueGraphe *ajouterVueTableauImpliqueGraphe(QWidget *conteneur, Grille *grille,
                                                                  QWidget *bandeCentre, QWidget *marque,
                                                                  QWidget *panneauGraphique, TLabelHTML *titre,
                                                                  QWidget *graphique, TZeltoButton *copier);
    TUneVueTableauImpliqueTab *ajouterVueTableauImpliqueTab(QWidget *conteneur, QWidget *panneauHaut, Grille *maitre,
                                                            QWidget *bandeCentre, QWidget *marque, QWidget *detail,
                                                            TLabelHTML *titre, Grille *grilleDetail,
                                                            TZeltoButton *copier);
    TUneVueGraphTableau *ajouterVueGraphTableau(QWidget *conteneur, TZeltoBandeauMessage *bandeau, QWidget *graphique,
                                                QWidget *bandeGraphique, TZeltoBandeauMessage *bandeau2, Grille *grille,
                                                QWidget *bandeTableau);
    TUneVue *ajouterVueVide(QWidget *conteneur);
    TUneVueTableauGraphRep *ajouterVueTableauGraphRep(QWidget *conteneur, TZeltoBandeauMessage *bandeau,
                                                      QWidget *entete, Grille *grille, QWidget *bandeTableau,
                                                      QWidget *graphique, QWidget *bandeGraphique);
    TUneVueTableauNbPos *ajouterVueTableauNbPos(QWidget *conteneur, Grille *grille, QWidget *bandeBas, QWidget *entete,
                                                TZeltoBandeauMessage *bandeau);
    TUneVueTableauGraph *ajouterVueTableauGraph(QWidget *conteneur, TZeltoBandeauMessage *bandeau, Grille *grille,
                                                QWidget *bandeTableau, TZeltoBandeauMessage *bandeau2,
                                                QWidget *graphique, QWidget *bandeGraphique);
    TUneVueTableauImpliqueDoubleTabPage *
    ajouterVueTableauImpliqueDoubleTabPage(QWidget *conteneur, QWidget *panneauHaut, Grille *maitre,
                                           QWidget *bandeCentre, QWidget *marque, QWidget *detail, Grille *detail1,
                                           Grille *detail2, TZeltoButton *copier1, TZeltoButton *copier2);

    // Gives the views that are shown the panel's size and places what lies in them.
    void placer() const;

private:
    template<class Vue, class... Controles>
    Vue *ajouter(QWidget *conteneur, Controles... controles);

    TGestionnairePositionnementZone *m_gestionnaire;
    QPointer<QWidget> m_panel;
    std::vector<std::unique_ptr<TUneVue>> m_vues;
};
