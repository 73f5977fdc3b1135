#include "modules/backlinks/VueSources.h"

#include "collection/google/TAPIGoogleV3_GestionComptes.h"
#include "controls/TZeltoBandeauMessage.h"
#include "displaykit/TGraphiqueEcran.h"
#include "displaykit/libelles.h"
#include "displaykit/tables/TableauResultats.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/backlinks/TFrameNOTO.h"
#include "modules/backlinks/cellules.h"
#include "moduleshell/views/bandeCopie.h"
#include "pictures/TFormG.h"
#include "resources/texts/VariableTextNoto.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesBacklinks.h"
#include "results/backlinks/TBacklink_synthese.h"
#include "results/backlinks/UgestionGraphNoto.h"

#include <QLabel>

namespace {
Cellule celluleSource(qint64 liens, std::optional<qint64> variation, const QString &style)
{
    return CustomCellDrawEvolution(liens != TBacklink_synthese::Rien ? QString::number(liens)
                                                                     : TexteEtatValeur::nonDisponible(),
                                   variation ? QString::number(*variation) : QString(), EvolutionReelle, 30, style);
}

// Without it, an offer to link an account leads to a refusal.
bool compteAssociable()
{
    return TAPIGoogleV3_GestionComptes(TAPIGoogleV3_GestionComptes::SearchConsole).appReglee();
}

class Sources : public PartieDe<RapportLiens>
{
public:
    explicit Sources(TFrameNOTO &ecran)
        : PartieDe(ecran, "Sources"), m_tableau(&ecran.zone(), TableauSimple, true), graphSynthese(new TGraphiqueEcran)
    {
        TZeltoBandeauMessage *aide_moteurs = nullptr;
        if (compteAssociable()) {
            aide_moteurs = ecran.creerBandeau(TextesBacklinks::bandeauSources());
            disconnect(aide_moteurs, &TZeltoBandeauMessage::onAnchorClick, &ecran, nullptr); // its link is no address
            connect(aide_moteurs, &TZeltoBandeauMessage::onAnchorClick, this,
                    [&ecran] { ecran.services.OuvrirCompteSearchConsole(); });
        }
        TUneVueGraphTableau *vue =
            ajouterContenu()->ajouterVueGraphTableau({.bandeau = aide_moteurs,
                                                      .grille = m_tableau.grille,
                                                      .bandeTableau = bandeCopie(m_tableau.grille),
                                                      .graphique = graphSynthese,
                                                      .bandeGraphique = bandeCopie(graphSynthese)});
        vue->setEnteteGraph(new QWidget, creerImage(ii_icone_graph), new QLabel(TextesBacklinks::backlinksAnalyses()));
        vue->setEnteteTableau(new QWidget, creerImage(ii_icone_tableau), new QLabel(TextesBacklinks::ongletSources()));
        vue->setMessage(TextesListeVideNoto::aucuneValeur());
    }

    bool preparee() const override { return true; }

protected:
    Calcul calcul() override
    {
        return [this](SourceRequetes &base, const Ptr &rapport) -> Affichage {
            const bool avecPR = TBacklink_Qualite(base, *rapport).avecPageRank(ModeLiens::Tous);
            const TBacklink_synthese sources(base, *rapport, rapport->ids.rapport);
            std::optional<TBacklink_synthese> avant;
            if (rapport->avecPrecedent())
                avant.emplace(base, *rapport, rapport->idPrecedent);
            return [=, this] { remplir(rapport, sources, avant, avecPR); };
        };
    }

private:
    void remplir(const Ptr &rapport, const TBacklink_synthese &sources, const std::optional<TBacklink_synthese> &avant,
                 bool avecPR)
    {
        QList<ColonneTableau> colonnes{
            {.cellule = [rapport](int site) { return CustomCellDraw(rapport->nomSite(site), CelluleSerie, "G"); },
             .largeur = ColonneTableau::Reste},
            {TextesEcranNoto::colonnePageRank(),
             [rapport](int site) { return cellulePageRank(rapport->sites()[site].pr); }, avecPR}};
        const auto ajouter = [&](const QString &titre, const QString &aide, const QString &style) {
            const qsizetype i = colonnes.size() - 2;
            QList<Cellule> cellules;
            for (int site = 0; site < rapport->sites().size(); ++site)
                cellules << celluleSource(sources.nombres(site)[i],
                                          avant ? sources.variation(*avant, site, i) : std::nullopt, style);
            const auto cellule = [cellules](int site) { return cellules[site]; };
            colonnes.append({titre, cellule, true, aide});
        };
        for (const TindOr &source : rapport->sources()) {
            const bool aAssocier = source.id == MOTEUR_SEARCH_CONSOLE && compteAssociable();
            ajouter(source.nom, aAssocier ? TextesAideNoto::searchConsole() : QString(), {});
        }
        ajouter(TextesSourcesNoto::moyenne(), {}, "M");
        ajouter(TextesSourcesNoto::confirmes(), TextesAideNoto::confirmes(), {});
        m_tableau.remplir(colonnes, rapport->sites().size());
        const QString avis = rapport->avis();
        setSousTitre(TextesBacklinks::sousTitreSources() + (avis.isEmpty() ? avis : ". " + avis));
        graphSynthese->modifier() = RemplirGraphMoyenne(*rapport, sources.confirmes);
    }

    TableauResultats m_tableau;
    TGraphiqueEcran *graphSynthese;
};
} // namespace

VueSources::VueSources(TFrameNOTO &ecran) : VueModule(ecran, TextesBacklinks::ongletSources())
{
    construireHaut(TextesBacklinks::titreSources(), ttg_bleu);
    ajouterPartie(new Sources(ecran));
}
