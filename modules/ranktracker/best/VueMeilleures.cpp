#include "modules/ranktracker/best/VueMeilleures.h"

#include "controls/GroupeRadio.h"
#include "controls/TZeltoComboBox.h"
#include "displaykit/tables/TableauResultats.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/ranktracker/PartiePositions.h"
#include "modules/ranktracker/TFrameTABPosit.h"
#include "modules/ranktracker/best/LegendeColonnes.h"
#include "modules/ranktracker/cellules.h"
#include "modules/ranktracker/listes.h"
#include "modules/ranktracker/sousTitres.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/VariableText.h"
#include "resources/texts/screens/TextesPositions.h"
#include "results/positions/meilleuresPositions.h"
#include "runtime/text/ecritureAdresse.h"

#include <QCheckBox>

namespace {
using VariableText::EntetesVues;

class TableauMeilleures : public PartiePositions
{
public:
    explicit TableauMeilleures(TFrameTABPosit &ecran);

    void remplirFiltres(bool garder) override;
    Changements dependances() const override { return Changement::GroupesMC; }

protected:
    Calcul calcul() override;
    void filtresRestaures() override { montrerFiltres(); }

private:
    Axe regroupement() const;
    TZeltoComboBox *liste() const; // the one of the grouping
    bool avecEvolution() const { return cb_afficherEvoMeilleur->isChecked() && !rapport().comparables.sansPrecedent(); }
    void montrerFiltres();
    void afficherMeilleures();
    QString texteSousTitre() const;

    TableauResultats MeilleurList;
    LegendeColonnes *AdvStrListSitePRES = new LegendeColonnes;
    GroupeRadio *rg_meilleurRegroupement;
    TZeltoComboBox *cb_meilleurMC, *cb_meilleurURL, *cb_meilleurOR, *cb_meilleurDatePrec;
    QCheckBox *cb_afficherEvoMeilleur, *posmeilleurcheck1;

    std::shared_ptr<const GrilleMeilleurePos> m_grille;
    int m_idCompare = -1;                      // -1: no evolution is shown
    QHash<int, PositionsTrouvees::Ptr> m_lues; // of the report that was last compared with
};

TableauMeilleures::TableauMeilleures(TFrameTABPosit &ecran)
    : PartiePositions(ecran, "TableauMeilleures"), MeilleurList(&ecran.zone(), TableauPremiereFixe, false)
{
    Grille *grille = MeilleurList.grille;
    ajouterContenu()
        ->ajouterVueTableau({.grille = grille,
                             .bande = bandeCopie(grille),
                             .bandeau = ecran.creerBandeau(TextesPositions::bandeauMeilleures())})
        ->setMessage(VariableText::Libelles::aucunResultat());
    connect(grille, &Grille::survol, this,
            [=, this](const QPoint &point) { AdvStrListSitePRES->surligner(grille->celluleA(point).colonne - 1); });

    const auto changer = [this] {
        montrerFiltres();
        changerFiltre();
    };
    rg_meilleurRegroupement = filtres().ajouterChoix(
        TextesPositions::regrouperPar(),
        {TextesPositions::parMoteur(), TextesPositions::parSite(), TextesPositions::parMotCle()}, changer);
    cb_meilleurMC = filtres().ajouterListe(TextesPositions::motsClesMeilleures(), FiltresPartie::Tous);
    cb_meilleurURL = filtres().ajouterListe(TextesPositions::sitesWeb(), FiltresPartie::Tous);
    cb_meilleurOR = filtres().ajouterListe(TextesPositions::moteurs(), FiltresPartie::Tous);
    cb_afficherEvoMeilleur =
        filtres().ajouterCase(TextesPositions::evolution(), false, changer, VariableText::Aides::evolutionPosition());
    cb_meilleurDatePrec = filtres().ajouterListe({}, FiltresPartie::Ordinaire);
    posmeilleurcheck1 = filtres().ajouterCase(TextesPositions::legende(), false, [this] {
        montrerFiltres();
        afficherMeilleures();
    });
    filtres().de(posmeilleurcheck1)->SetGrille(AdvStrListSitePRES);
}

Axe TableauMeilleures::regroupement() const
{
    constexpr Axe Axes[] = {Axe::Moteurs, Axe::Sites, Axe::MotsCles};
    return Axes[rg_meilleurRegroupement->ItemIndex()];
}

TZeltoComboBox *TableauMeilleures::liste() const
{
    return regroupement() == Axe::Moteurs ? cb_meilleurOR
           : regroupement() == Axe::Sites ? cb_meilleurURL
                                          : cb_meilleurMC;
}

void TableauMeilleures::remplirFiltres(bool garder)
{
    const RapportPositions &r = rapport();
    filtres().remplirEtCompter(cb_meilleurMC,
                               avecTous(r.groupesMC.groupes().isEmpty() ? choixMotsCles(r) : choixGroupesEtMotsCles(r)),
                               garder, r.dataset.motsCles.size());
    filtres().remplirEtCompter(cb_meilleurURL, avecToutes(choixSites(r)), garder, r.dataset.urls.size());
    filtres().remplirEtCompter(cb_meilleurOR, avecTous(choixMoteurs(r)), garder, r.dataset.moteurs.size());
    filtres().remplir(cb_meilleurDatePrec, choixRapportsPrecedents(r), garder);
    if (!garder) {
        rg_meilleurRegroupement->SetItemIndex(0);
        m_lues.clear();
    }
    montrerFiltres();
}

void TableauMeilleures::montrerFiltres()
{
    for (TZeltoComboBox *une : {cb_meilleurMC, cb_meilleurURL, cb_meilleurOR})
        filtres().montrer(une, une == liste());
    filtres().montrer(cb_afficherEvoMeilleur, !rapport().comparables.sansPrecedent());
    filtres().montrer(cb_meilleurDatePrec, avecEvolution());
    AdvStrListSitePRES->setVisible(posmeilleurcheck1->isChecked());
    ecran().zone().placer();
}

PartiePositions::Calcul TableauMeilleures::calcul()
{
    const int compare = avecEvolution() ? cb_meilleurDatePrec->GetValeur() : -1;
    return [this, compare, deja = m_lues.value(compare), axe = regroupement(),
            id = liste()->GetValeur()](SourceRequetes &base, const Ptr &rapport) -> Affichage {
        const auto precedent =
            deja || compare < 0 ? deja : PositionsTrouvees::charger(base, rapport->ids.projet, compare);
        const CubeMeilleurePos cube(rapport->dataset, *rapport->positions(base), precedent.get());
        const auto grille = std::make_shared<GrilleMeilleurePos>(
            construireGrilleMeilleuresPositions(cube, rapport->groupesMC, axe, id));
        return [=, this] {
            m_grille = grille;
            m_idCompare = compare;
            if (precedent)
                m_lues = {{compare, precedent}};
            afficherMeilleures();
            setSousTitre(texteSousTitre());
        };
    };
}

void TableauMeilleures::afficherMeilleures()
{
    const auto nomSurAxe = [](Axe axe, const QString &nom) { return axe == Axe::Sites ? adresseLisible(nom) : nom; };
    const auto nomLigne = [=, grille = m_grille](int i) {
        const GrilleMeilleurePos::Ligne &ligne = grille->lignes[i];
        return nomSurAxe(ligne.titre ? grille->axeGroupes : grille->axeLignes, ligne.nom);
    };
    QList<ColonneTableau> colonnes{{.titre = nomSurAxe(m_grille->axeGroupes, m_grille->coin),
                                    .cellule = nomLigne,
                                    .largeur = ColonneTableau::ResteEntier}};
    QList<LegendeColonnes::Entree> legende;
    for (int c = 0; c < m_grille->colonnes.size(); ++c) {
        const QString nom = nomSurAxe(m_grille->axeColonnes, m_grille->colonnes[c].nom);
        legende.append({m_grille->libelleCourt(c), nom});
        Cellule titre = posmeilleurcheck1->isChecked() ? legende.last().court : nom;
        titre.copie = nom;
        colonnes.append({.titre = titre,
                         .cellule = [c, grille = m_grille, evolution = m_idCompare > 0](
                                        int i) { return celluleRang(grille->lignes[i].rangs[c], evolution); },
                         .cede = true,
                         .alignement = AlignerCentre});
    }
    LignesTableau communes{.titresEntiers = true};
    if (!m_grille->lignes.isEmpty() && m_grille->lignes.first().titre)
        communes.estTitre = [grille = m_grille](int i) { return grille->lignes[i].titre; };
    AdvStrListSitePRES->remplir(legende);
    MeilleurList.remplir(colonnes, m_grille->lignes.size(), communes);
}

QString TableauMeilleures::texteSousTitre() const
{
    const bool tous = liste()->GetIndex() < 1;
    QString tri = tous ? EntetesVues::trieesParMotCle() : pourMotsCles(*cb_meilleurMC);
    if (regroupement() == Axe::Moteurs)
        tri = tous ? EntetesVues::trieesParMoteur() : pourMoteur(*cb_meilleurOR);
    else if (regroupement() == Axe::Sites)
        tri = tous ? EntetesVues::trieesParSite() : pourSite(*cb_meilleurURL);
    return finirSousTitre(remplir(EntetesVues::meilleures(), {{"STTRIE", tri}}));
}
} // namespace

VueMeilleures::VueMeilleures(TFrameTABPosit &ecran) : VueModule(ecran, TextesPositions::Onglets::meilleures())
{
    construireHaut(TextesPositions::titreMeilleures(), ttg_bleu);
    ajouterPartie(new TableauMeilleures(ecran));
}
