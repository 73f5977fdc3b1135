#include "displaykit/zones/TUnPanelContenu.h"

#include "controls/TLabelHTML.h"
#include "controls/TZeltoBandeauMessage.h"
#include "controls/TZeltoButton.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/tables/Grille.h"
#include "displaykit/zones/ControlesAdoptes.h"

#include <QLabel>

namespace {
// A panel that the screen fills itself.
class TUneVueVide : public VueResultat
{
public:
    TUneVueVide(TGestionnairePositionnementZone *gestionnaire, QWidget *conteneur)
        : VueResultat(conteneur, gestionnaire)
    {
    }
    void Placer() override {}
};
} // namespace

TUnPanelContenu::TUnPanelContenu(TGestionnairePositionnementZone *gestionnaire, QWidget *panel)
    : m_gestionnaire(gestionnaire), m_panel(panel)
{
    StylerPanneau(panel, FondBlanc);
}

void TUnPanelContenu::setVisible(bool visible)
{
    if (m_panel)
        m_panel->setVisible(visible);
}

TUneVue *TUnPanelContenu::vue(int index) const
{
    return index >= 0 && index < nombre() ? m_vues[index].get() : nullptr;
}

void TUnPanelContenu::placer() const
{
    for (const auto &vue : m_vues) {
        if (!montre(vue->zone))
            continue;
        vue->zone->setGeometry(m_panel->rect());
        vue->Placer();
    }
}

template<class Vue, class... Controles>
Vue *TUnPanelContenu::ajouter(QWidget *conteneur, Controles... controles)
{
    adopter(conteneur, m_panel);
    auto vue = std::make_unique<Vue>(m_gestionnaire, conteneur, controles...);
    Vue *resultat = vue.get();
    m_vues.push_back(std::move(vue));
    return resultat;
}

TUneVueTableau *TUnPanelContenu::ajouterVueTableau(QWidget *conteneur, Grille *grille, QWidget *bandeBas,
                                                   TZeltoBandeauMessage *bandeau)
{
    return ajouter<TUneVueTableau>(conteneur, grille, bandeBas, bandeau);
}

TUneVueGraph *TUnPanelContenu::ajouterVueGraph(QWidget *conteneur, QWidget *graphique, QWidget *bandeBas,
                                               TZeltoBandeauMessage *bandeau)
{
    return ajouter<TUneVueGraph>(conteneur, graphique, bandeBas, bandeau);
}

TUneVueTableauImpliqueGraphe *TUnPanelContenu::ajouterVueTableauImpliqueGraphe(QWidget *conteneur, Grille *grille,
                                                                               QWidget *bandeCentre, QWidget *marque,
                                                                               QWidget *panneauGraphique,
                                                                               TLabelHTML *titre, QWidget *graphique,
                                                                               TZeltoButton *copier)
{
    return ajouter<TUneVueTableauImpliqueGraphe>(conteneur, grille, bandeCentre, marque, panneauGraphique, titre,
                                                 graphique, copier);
}

TUneVueTableauImpliqueTab *TUnPanelContenu::ajouterVueTableauImpliqueTab(QWidget *conteneur, QWidget *panneauHaut,
                                                                         Grille *maitre, QWidget *bandeCentre,
                                                                         QWidget *marque, QWidget *detail,
                                                                         TLabelHTML *titre, Grille *grilleDetail,
                                                                         TZeltoButton *copier)
{
    return ajouter<TUneVueTableauImpliqueTab>(conteneur, panneauHaut, maitre, bandeCentre, marque, detail, titre,
                                              grilleDetail, copier);
}

TUneVueGraphTableau *TUnPanelContenu::ajouterVueGraphTableau(QWidget *conteneur, TZeltoBandeauMessage *bandeau,
                                                             QWidget *graphique, QWidget *bandeGraphique,
                                                             TZeltoBandeauMessage *bandeau2, Grille *grille,
                                                             QWidget *bandeTableau)
{
    return ajouter<TUneVueGraphTableau>(conteneur, bandeau, graphique, bandeGraphique, bandeau2, grille, bandeTableau);
}

TUneVue *TUnPanelContenu::ajouterVueVide(QWidget *conteneur)
{
    return ajouter<TUneVueVide>(conteneur);
}

TUneVueTableauGraphRep *TUnPanelContenu::ajouterVueTableauGraphRep(QWidget *conteneur, TZeltoBandeauMessage *bandeau,
                                                                   QWidget *entete, Grille *grille,
                                                                   QWidget *bandeTableau, QWidget *graphique,
                                                                   QWidget *bandeGraphique)
{
    return ajouter<TUneVueTableauGraphRep>(conteneur, bandeau, entete, grille, bandeTableau, graphique, bandeGraphique);
}

TUneVueTableauNbPos *TUnPanelContenu::ajouterVueTableauNbPos(QWidget *conteneur, Grille *grille, QWidget *bandeBas,
                                                             QWidget *entete, TZeltoBandeauMessage *bandeau)
{
    return ajouter<TUneVueTableauNbPos>(conteneur, grille, bandeBas, entete, bandeau);
}

TUneVueTableauGraph *TUnPanelContenu::ajouterVueTableauGraph(QWidget *conteneur, TZeltoBandeauMessage *bandeau,
                                                             Grille *grille, QWidget *bandeTableau,
                                                             TZeltoBandeauMessage *bandeau2, QWidget *graphique,
                                                             QWidget *bandeGraphique)
{
    return ajouter<TUneVueTableauGraph>(conteneur, bandeau, grille, bandeTableau, bandeau2, graphique, bandeGraphique);
}

TUneVueTableauImpliqueDoubleTabPage *TUnPanelContenu::ajouterVueTableauImpliqueDoubleTabPage(
    QWidget *conteneur, QWidget *panneauHaut, Grille *maitre, QWidget *bandeCentre, QWidget *marque, QWidget *detail,
    Grille *detail1, Grille *detail2, TZeltoButton *copier1, TZeltoButton *copier2)
{
    return ajouter<TUneVueTableauImpliqueDoubleTabPage>(conteneur, panneauHaut, maitre, bandeCentre, marque, detail,
                                                        detail1, detail2, copier1, copier2);
}
