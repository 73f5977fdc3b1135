#include "modules/ranktracker/presence/VuePresence.h"

#include "charts/UGraphGenerique.h"
#include "controls/GroupeRadio.h"
#include "controls/TZeltoComboBox.h"
#include "displaykit/TGraphiqueEcran.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/ranktracker/PartiePositions.h"
#include "modules/ranktracker/TFrameTABPosit.h"
#include "modules/ranktracker/listes.h"
#include "modules/ranktracker/sousTitres.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/VariableText.h"
#include "resources/texts/screens/TextesPositions.h"
#include "resources/texts/screens/TextesResultats.h"
#include "results/positions/graphiques.h"

#include <QCheckBox>

namespace {
class GraphiquePresence : public PartiePositions
{
public:
    explicit GraphiquePresence(TFrameTABPosit &ecran);

    void remplirFiltres(bool garder) override;
    Changements dependances() const override { return Changement::GroupesMC; }

protected:
    Calcul calcul() override;
    void filtresRestaures() override { montrerFiltres(); }

private:
    TauxPar par() const { return TauxPar(rb_typeGraphTauxCouv->ItemIndex()); }
    void montrerFiltres();
    QString texteSousTitre() const;

    TGraphiqueEcran *graphTauxCouverture = new TGraphiqueEcran;
    GroupeRadio *rb_typeGraphTauxCouv;
    TZeltoComboBox *cb_graphCouvSite2, *cb_graphCouvIndic2, *cb_graphCouvOR2, *cb_graphCouvGMC2;
    QCheckBox *cb_graphCouvLegAuto;
    std::function<void()> m_dessiner; // what was last worked out
};

GraphiquePresence::GraphiquePresence(TFrameTABPosit &ecran) : PartiePositions(ecran, "GraphiquePresence")
{
    initGraphTauxCouverture(graphTauxCouverture->modifier());
    graphTauxCouverture->setInfoBulle([](const TGraphiqueEcran::Survol &sous) {
        return sous.point.y > 0 ? sous.point.libelle.toHtmlEscaped() : QString();
    });
    ajouterContenu()
        ->ajouterVueGraph({.graphique = graphTauxCouverture, .bande = bandeCopie(graphTauxCouverture)})
        ->setMessage(VariableText::Libelles::choisirUneValeur());

    setTitreFiltres(TextesPositions::filtrerGraphique());
    rb_typeGraphTauxCouv =
        filtres().ajouterChoix(TextesPositions::afficherPar(),
                               {TextesPositions::presenceTop(), TextesPositions::presenceMoteurs(),
                                TextesPositions::presenceGroupes(), TextesPositions::presenceSites()},
                               [this] {
                                   montrerFiltres();
                                   changerFiltre();
                               });
    cb_graphCouvSite2 = filtres().ajouterListe(TextesPositions::sitesPresence(), FiltresPartie::Ordinaire);
    cb_graphCouvIndic2 = filtres().ajouterListe(TextesPositions::indicateur(), FiltresPartie::Ordinaire);
    cb_graphCouvOR2 = filtres().ajouterListe(TextesPositions::moteursPresence(), FiltresPartie::Tous);
    cb_graphCouvGMC2 = filtres().ajouterListe(TextesPositions::groupesMotsClesGraphique(), FiltresPartie::Tous);
    filtres().ajouterLienGroupes(filtres().de(cb_graphCouvGMC2), GROUPES_MOTS_CLES,
                                 VariableText::Aides::groupesMotsCles());
    cb_graphCouvLegAuto = filtres().ajouterCase(TextesPositions::zoomAutomatique(), false, [this] { m_dessiner(); });
}

void GraphiquePresence::remplirFiltres(bool garder)
{
    using VariableText::Presence;
    const RapportPositions &r = rapport();
    const QList<Choix> tops{{Presence::top10(), int(Top::Dix)},
                            {Presence::top3(), int(Top::Trois)},
                            {Presence::premierePosition(), int(Top::Premier)}};
    filtres().remplirEtCompter(cb_graphCouvSite2, choixSites(r), garder, r.dataset.urls.size());
    filtres().remplirEtCompter(cb_graphCouvIndic2, tops, garder, tops.size());
    filtres().remplirEtCompter(cb_graphCouvOR2, avecTous(choixMoteurs(r)), garder, r.dataset.moteurs.size());
    filtres().remplirEtCompter(cb_graphCouvGMC2, avecTous(choixGroupesMC(r)), garder, r.groupesMC.groupes().size());
    if (!garder)
        rb_typeGraphTauxCouv->SetItemIndex(0);
    montrerFiltres();
}

// What the bars stand for is no filter.
void GraphiquePresence::montrerFiltres()
{
    filtres().montrer(cb_graphCouvIndic2, par() != TauxPar::Tops);
    filtres().montrer(cb_graphCouvOR2, par() != TauxPar::Moteurs);
    filtres().montrer(cb_graphCouvGMC2, par() != TauxPar::GroupesMC);
    filtres().montrer(cb_graphCouvSite2, par() != TauxPar::Sites);
}

PartiePositions::Calcul GraphiquePresence::calcul()
{
    const FiltreTaux filtre{
        cb_graphCouvSite2->GetValeur(), par() == TauxPar::Moteurs ? -1 : cb_graphCouvOR2->GetValeur(),
        par() == TauxPar::GroupesMC ? -1 : cb_graphCouvGMC2->GetValeur(), Top(cb_graphCouvIndic2->GetValeur())};
    return [this, filtre, par = par()](SourceRequetes &base, const Ptr &rapport) -> Affichage {
        const TauxPresence presence =
            rapport->dataset.urls.isEmpty() ? TauxPresence() : CalculerTauxCouverture(base, *rapport, par, filtre);
        return [=, this] {
            m_dessiner = [=, this] {
                remplirGraphTauxCouverture(graphTauxCouverture->modifier(), rapport->dataset, rapport->listeGroupesMC(),
                                           presence.taux, par, cb_graphCouvLegAuto->isChecked());
            };
            m_dessiner();
            graphTauxCouverture->setVisible(!presence.taux.isEmpty());
            setSousTitre(texteSousTitre() +
                         (presence.incomplets ? ". " + TextesResultats::nombresIncomplets() : QString()));
        };
    };
}

QString GraphiquePresence::texteSousTitre() const
{
    const QString indicateur = virguleALaFin(
        remplirHTML(VariableText::EntetesVues::pourIndicateur(), {{"INDIC", cb_graphCouvIndic2->GetTexte()}}));
    return finirSousTitre(
        remplir(VariableText::EntetesVues::presence(),
                {{"REG", rb_typeGraphTauxCouv->Items()[int(par())]},
                 {"STURL", par() == TauxPar::Sites ? QString() : pourSite(*cb_graphCouvSite2)},
                 {"STIND", par() == TauxPar::Tops ? QString() : indicateur},
                 {"STOR", par() == TauxPar::Moteurs ? QString() : pourMoteur(*cb_graphCouvOR2)},
                 {"STMC", par() == TauxPar::GroupesMC ? QString() : pourGroupeMC(*cb_graphCouvGMC2)}}));
}
} // namespace

VuePresence::VuePresence(TFrameTABPosit &ecran) : VueModule(ecran, TextesPositions::Onglets::presence())
{
    construireHaut(TextesPositions::titrePresence(), ttg_vertClaire);
    ajouterPartie(new GraphiquePresence(ecran));
}
