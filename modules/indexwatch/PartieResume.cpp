#include "modules/indexwatch/PartieResume.h"

#include "displaykit/TGraphiqueEcran.h"
#include "displaykit/pressePapiers.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/VariableTextPres.h"
#include "resources/texts/screens/TextesIndexation.h"
#include "results/index/graphique.h"
#include "runtime/text/singulier.h"

using namespace VariableTextPres;

static QString nombre(std::optional<int> valeur, const QString &sinon = {})
{
    return valeur ? QString::number(*valeur) : sinon;
}

PartieResume::PartieResume(TFramePres &ecran)
    : PartieIndexation(ecran, "Resume"), m_ecran(ecran), m_tableau(&ecran.zone(), TableauSimple, false),
      graph_Resume(new TGraphiqueEcran)
{
    QWidget *bandeGraphique =
        bandeCopie(TextesIndexation::copierGraphique(), [this] { CopierGraphique(*graph_Resume); });
    ajouterContenu()
        ->ajouterVueGraphTableau({.grille = m_tableau.grille,
                                  .bandeTableau = bandeCopie(m_tableau.grille),
                                  .graphique = graph_Resume,
                                  .bandeGraphique = bandeGraphique})
        ->setMessage(Messages::aucunResultat());
    m_tableau.gestionnaire->SetBulle(&ecran.bulle());
    graph_Resume->setInfoBulle([](const TGraphiqueEcran::Survol &sous) {
        const auto pages = qint64(sous.point.y);
        return remplirHTML(auSingulier(pages) ? Graphique::page() : Graphique::pages(),
                           {{"OR", sous.serie.titre}, {"NB", pages}});
    });
}

void PartieResume::remplirFiltres(bool garder)
{
    PartieIndexation::remplirFiltres(garder);
    if (!garder)
        graph_Resume->oublierCoches();
}

void PartieResume::remplirSansTravail()
{
    const bool avecSite = site() >= 0;
    m_tableau.grille->setVisible(avecSite);
    graph_Resume->setVisible(avecSite);
    setSousTitre(avecSite ? remplirHTML(Synthese::sousTitre(), {{"SITE", nomSite()}}) : QString());
    if (!avecSite)
        return;
    remplirTableau(rapport().TableauResume(site()));
    graph_Resume->modifier() = graphiquePresence(rapport(), site(), false);
    graph_Resume->garderCoches();
}

void PartieResume::remplirTableau(const ResumePresence &resume)
{
    constexpr int Reserve = 40;
    const QList<ResumePresence::Moteur> moteurs = resume.moteurs;
    const qsizetype total = moteurs.size(); // its row, after those of the engines
    const QString inconnu = Synthese::inconnu();
    const auto moteur = [=](int i) {
        return CustomCellDraw(i == total ? QString() : moteurs[i].nom, CelluleTexte, "G");
    };
    const auto annoncees = [=](int i) {
        if (i < total)
            return CustomCellDrawEvolution(nombre(moteurs[i].annoncees, inconnu), nombre(moteurs[i].variation),
                                           EvolutionReelle, Reserve);
        Cellule cellule = CustomCellDrawEvolution(Synthese::total(), {}, EvolutionReelle, Reserve, "G");
        cellule.aide = Synthese::aideTotal();
        return cellule;
    };
    const auto listees = [=](int i) {
        if (i == total)
            return CustomCellDrawEvolution(nombre(resume.total, inconnu), nombre(resume.variationTotal),
                                           EvolutionReelle, Reserve, "G");
        const std::optional<double> pourcentage = moteurs[i].pourcentage;
        return CustomCellDrawEvolution(nombre(moteurs[i].listees, inconnu),
                                       pourcentage ? QString::number(*pourcentage, 'g', 12) + " %" : QString(),
                                       EvolutionTexte, Reserve);
    };
    m_tableau.remplir({{.titre = Synthese::moteur(), .cellule = moteur, .largeur = ColonneTableau::Reste},
                       {.titre = Synthese::annoncees(),
                        .cellule = annoncees,
                        .aide = Synthese::aideAnnoncees(),
                        .alignement = AlignerDroite},
                       {.titre = Synthese::listees(), .cellule = listees, .aide = Synthese::aideListees()}},
                      total + 1, {.clic = [=, this](int i) { m_ecran.voirPages(i == total ? -1 : i); }});
}
