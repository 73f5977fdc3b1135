#include "modules/indexwatch/PartieResume.h"

#include "displaykit/TGraphiqueEcran.h"
#include "displaykit/pressePapiers.h"
#include "displaykit/tables/TGestionnaireTableau.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/VariableTextPres.h"
#include "resources/texts/screens/TextesIndexation.h"
#include "results/index/graphique.h"

using namespace VariableTextPres;

static QString nombre(std::optional<int> valeur, const QString &sinon = {})
{
    return valeur ? QString::number(*valeur) : sinon;
}

PartieResume::PartieResume(TFramePres &ecran)
    : PartieIndexation(ecran, "Resume"), adv_Resume(new Grille),
      m_tableau(ecran.zone().ajouterTableau(adv_Resume, TableauSimple, false)), graph_Resume(new TGraphiqueEcran)
{
    QWidget *bandeGraphique =
        bandeCopie(TextesIndexation::copierGraphique(), [this] { CopierGraphique(*graph_Resume); });
    ajouterContenu()
        ->ajouterVueGraphTableau(new QWidget, nullptr, graph_Resume, bandeGraphique, nullptr, adv_Resume,
                                 bandeCopie(adv_Resume))
        ->setMessage(Messages::aucunResultat());
    m_tableau->SetBulle(&ecran.bulle());
    m_tableau->SetColonneExtensible(Moteur);
    m_tableau->SetColonnesMarquees(Moteur, Listees);
    m_tableau->AjouterAlignement(Annoncees, AlignerDroite);
    adv_Resume->setCellule([this](int colonne, int ligne) { return decrire(colonne, ligne); });
    connect(adv_Resume, &Grille::clic, this, [this, &ecran](int, int ligne) {
        if (ligne > 0)
            ecran.voirPages(estTotal(ligne) ? -1 : ligne - 1);
    });
    graph_Resume->setInfoBulle([](const TGraphiqueEcran::Survol &sous) {
        const auto pages = qint64(sous.point.y);
        return remplirHTML(pages == 1 ? Graphique::page() : Graphique::pages(),
                           {{"OR", sous.serie.titre}, {"NB", pages}});
    });
}

void PartieResume::remplirSansTravail()
{
    const bool avecSite = site() >= 0;
    adv_Resume->setVisible(avecSite);
    graph_Resume->setVisible(avecSite);
    setSousTitre(avecSite ? remplirHTML(Synthese::sousTitre(), {{"SITE", nomSite()}}) : QString());
    if (!avecSite)
        return;
    remplirTableau(rapport().TableauResume(site()));
    graph_Resume->modifier() = graphiquePresence(rapport(), site(), false);
}

void PartieResume::remplirTableau(const ResumePresence &resume)
{
    const QString inconnu = Synthese::inconnu();
    m_tableau->DebutRemplissage();
    adv_Resume->vider();
    adv_Resume->setTaille(NombreColonnes, resume.moteurs.size() + 2);
    adv_Resume->setLigne(0, {Synthese::moteur(), Synthese::annoncees(), Synthese::listees()});
    int ligne = 1;
    for (const ResumePresence::Moteur &moteur : resume.moteurs)
        adv_Resume->setLigne(ligne++,
                             {moteur.nom, nombre(moteur.annoncees, inconnu), nombre(moteur.listees, inconnu),
                              nombre(moteur.variation),
                              moteur.pourcentage ? QString::number(*moteur.pourcentage, 'g', 12) + " %" : QString()});
    adv_Resume->setLigne(ligne,
                         {{}, Synthese::total(), nombre(resume.total, inconnu), {}, nombre(resume.variationTotal)});
    adv_Resume->masquerColonne(PresAnnoncees);
    adv_Resume->masquerColonne(PresListees);
    m_tableau->ViderMessagesAide();
    m_tableau->AjouterMessageAide(Annoncees, 0, Synthese::aideAnnoncees());
    m_tableau->AjouterMessageAide(Listees, 0, Synthese::aideListees());
    m_tableau->AjouterMessageAide(Annoncees, ligne, Synthese::aideTotal());
    m_tableau->FinRemplissage();
}

bool PartieResume::estTotal(int ligne) const
{
    return ligne == adv_Resume->nombreLignes() - 1;
}

Cellule PartieResume::decrire(int colonne, int ligne) const
{
    constexpr int Reserve = 40;
    const QString texte = adv_Resume->texte(colonne, ligne);
    const bool total = estTotal(ligne);
    if (ligne == 0 || colonne == Moteur)
        return CustomCellDraw(texte, CelluleTexte, "G");
    const QString voisin = adv_Resume->texte(colonne == Annoncees ? PresAnnoncees : PresListees, ligne);
    return CustomCellDrawEvolution(texte, voisin, total || colonne == Annoncees ? EvolutionReelle : EvolutionTexte,
                                   Reserve, total ? "G" : "");
}
