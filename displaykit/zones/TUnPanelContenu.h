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

    // A view takes its controls by name; those that it does without are left out.
    auto *ajouterVueTableau(const TUneVueTableau::Controles &c) { return ajouter<TUneVueTableau>(c); }
    auto *ajouterVueGraph(const TUneVueGraph::Controles &c) { return ajouter<TUneVueGraph>(c); }
    auto *ajouterVueTableauImpliqueGraphe(const TUneVueTableauImpliqueGraphe::Controles &c)
    {
        return ajouter<TUneVueTableauImpliqueGraphe>(c);
    }
    auto *ajouterVueTableauImpliqueTab(const TUneVueTableauImpliqueTab::Controles &c)
    {
        return ajouter<TUneVueTableauImpliqueTab>(c);
    }
    auto *ajouterVueTableauImpliqueDoubleTabPage(const TUneVueTableauImpliqueDoubleTabPage::Controles &c)
    {
        return ajouter<TUneVueTableauImpliqueDoubleTabPage>(c);
    }
    auto *ajouterVueGraphTableau(const TUneVueGraphTableau::Controles &c) { return ajouter<TUneVueGraphTableau>(c); }
    auto *ajouterVueTableauGraph(const TUneVueTableauGraph::Controles &c) { return ajouter<TUneVueTableauGraph>(c); }
    auto *ajouterVueTableauGraphRep(const TUneVueTableauGraphRep::Controles &c)
    {
        return ajouter<TUneVueTableauGraphRep>(c);
    }
    auto *ajouterVueTableauNbPos(const TUneVueTableauNbPos::Controles &c) { return ajouter<TUneVueTableauNbPos>(c); }
    // A panel that the screen fills itself.
    TUneVue *ajouterVueVide(QWidget *panneau);

    // Gives the views that are shown the panel's size and places what lies in them.
    void placer() const;

private:
    template<class Vue>
    Vue *ajouter(const typename Vue::Controles &controles)
    {
        return static_cast<Vue *>(ajouter(std::make_unique<Vue>(m_gestionnaire, new QWidget, controles)));
    }
    TUneVue *ajouter(std::unique_ptr<TUneVue> vue);

    TGestionnairePositionnementZone *m_gestionnaire;
    QPointer<QWidget> m_panel;
    std::vector<std::unique_ptr<TUneVue>> m_vues;
};
