#include "modules/backlinks/VueTendance.h"

#include "controls/TLabelHTML.h"
#include "controls/TZeltoBTMultiple.h"
#include "controls/TZeltoHint.h"
#include "displaykit/TGraphiqueEcran.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/backlinks/TFrameNOTO.h"
#include "moduleshell/views/PagesCourbes.h"
#include "moduleshell/views/bandeCopie.h"
#include "pictures/TFormG.h"
#include "resources/texts/VariableTextNoto.h"
#include "resources/texts/screens/TextesBacklinks.h"
#include "results/backlinks/UgestionGraphNoto.h"

namespace {
class Tendance : public PartieDe<RapportLiens>
{
public:
    Tendance(TFrameNOTO &ecran, TZeltoBTMultiple *choix)
        : PartieDe(ecran, "Tendance"), bt_EvolutionChoixGraph(choix), graph_score(new TGraphiqueEcran)
    {
        QWidget *bande = bandeCopie(graph_score);
        ajouterContenu()
            ->ajouterVueGraph({.graphique = graph_score, .bande = bande})
            ->setMessage(TextesListeVideNoto::aucuneValeur());
        m_pages = new PagesCourbes(bande, SitesParGraphique, this);
        connect(m_pages, &PagesCourbes::change, this, &Tendance::dessiner);
        connect(choix, &TZeltoBTMultiple::onchange, this, &Tendance::dessiner);
        graph_score->setInfoBulle([this](const TGraphiqueEcran::Survol &sous) {
            return m_bulles.value(sous.indices.serie).value(sous.indices.point);
        });
    }

    void remplirFiltres(bool garder) override
    {
        m_historique.reset();
        m_pages->setTotal(rapport().sites().size(), !garder);
    }

    QString sousTitre() const override
    {
        using T = struct TextesGraphNoto;
        static const TexteNoto textes[] = {T::courbeLiens, T::courbeSites, T::courbeLinkJuice, T::courbeNouveaux};
        const QString avis = m_historique ? rapport().avis() : QString();
        return textes[int(courbe())]() + (avis.isEmpty() ? avis : ' ' + avis);
    }

protected:
    // Of the subtitle, whose help goes when the mouse does.
    bool eventFilter(QObject *, QEvent *evenement) override
    {
        if (evenement->type() == QEvent::Leave)
            ecran().bulle().MasquerApres(100);
        return false;
    }

    Calcul calcul() override
    {
        return [this](SourceRequetes &base, const Ptr &rapport) -> Affichage {
            return [this, historique = TBacklink_syntheseEvo(base, *rapport)] {
                m_historique = historique;
                dessiner();
            };
        };
    }

private:
    CourbeLiens courbe() const { return CourbeLiens(bt_EvolutionChoixGraph->ItemIndex()); }

    void dessiner()
    {
        emit sousTitreChange();
        if (!m_historique)
            return;
        GraphEvolution evolution = RemplirGraphEvolution(rapport(), *m_historique, m_pages->premier(), courbe());
        // A page of sites without a link keeps its chart, and with it the way to the other pages.
        graph_score->setVisible(m_historique->aDesValeurs(courbe()));
        graph_score->modifier() = std::move(evolution.graphique);
        m_bulles = std::move(evolution.bulles);
        ecran().zone().placer();
    }

    TZeltoBTMultiple *bt_EvolutionChoixGraph;
    TGraphiqueEcran *graph_score;
    PagesCourbes *m_pages;
    std::optional<TBacklink_syntheseEvo> m_historique;
    QList<QStringList> m_bulles;
};
} // namespace

VueTendance::VueTendance(TFrameNOTO &ecran) : VueModule(ecran, TextesBacklinks::ongletTendance())
{
    using T = struct TitresRapportNoto;
    auto *choix = new TZeltoBTMultiple(
        {T::evolutionLiens(), T::evolutionSites(), T::evolutionLinkJuice(), T::evolutionNouveaux()}, tbm_grand);
    int item = 0;
    for (const char *image : {"COURBE_LIENS", "COURBE_SITES", "COURBE_LINK_JUICE", "COURBE_NOUVEAUX"})
        choix->SetImage(item++, FormG().getImageNommee(image));
    choix->SetItemIndex(0);
    panelHaut()->setBoutonMultiple(choix);
    auto *tendance = new Tendance(ecran, choix);
    ajouterPartie(tendance);
    labelSousTitre()->installEventFilter(tendance);
    connect(labelSousTitre(), &TLabelHTML::OnAnchorClick, this, [this, &ecran] {
        AfficherAidePoint(&ecran, &ecran.bulle(), labelSousTitre()->placeBulle(),
                          TextesAideNoto::definitionLinkJuice());
    });
}
