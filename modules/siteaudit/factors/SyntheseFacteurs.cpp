#include "modules/siteaudit/factors/SyntheseFacteurs.h"

#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/siteaudit/colonnes.h"
#include "modules/siteaudit/factors/balises.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/VariableTextAnas.h"
#include "resources/texts/screens/TextesSite.h"

using VariableTextAnas::Aides;
using VariableTextAnas::FacteursBloquants;

SyntheseFacteurs::SyntheseFacteurs(EcranDe<RapportSite> &ecran, const LecturePartagee<SyntheseBalises> &comptes)
    : PartieSite(ecran, "SyntheseFacteurs"), m_comptes(comptes), adv_fbSynthese(&ecran.zone(), TableauSimple, false),
      adv_fbSyntheseLienCasses(&ecran.zone(), TableauSansEntete, false)
{
    constexpr int HauteurLiens = 60;
    Grille *balises = adv_fbSynthese.grille, *liens = adv_fbSyntheseLienCasses.grille;
    adv_fbSynthese.gestionnaire->SetBulle(&ecran.bulle());
    liens->setHauteurDefaut(HauteurLiens);
    liens->setFixedHeight(HauteurLiens);
    QWidget *suite = centrer({bandeCopie(balises), liens, bandeCopie(liens)}, LargeurComptes);
    ajouterContenu()
        ->ajouterVueTableau(
            {.grille = balises, .bande = suite, .bandeau = ecran.creerBandeau(TextesSite::bandeauFacteurs())})
        ->largeurFixe = LargeurComptes;
}

PartieSite::Calcul SyntheseFacteurs::calcul()
{
    return [this, comptes = m_comptes](SourceRequetes &base, const Ptr &rapport) -> Affichage {
        return [this, balises = comptes(base, rapport), liens = FBLigneCompte(base, *rapport)] {
            setSousTitre(FacteursBloquants::aideSynthese());
            remplirBalises(balises);
            remplirLiens(liens);
        };
    };
}

void SyntheseFacteurs::remplirBalises(const SyntheseBalises &comptes)
{
    const QList<EtatBalise> defauts{EtatBalise::Manquante, EtatBalise::Dupliquee};
    const QString aides[] = {Aides::title(), Aides::description(), Aides::h1()};
    const auto defaut = [=](int i) {
        Cellule cellule = celluleDefaut(defauts[i]);
        cellule.aide = defauts[i] == EtatBalise::Manquante ? Aides::manquantes() : Aides::dupliquees();
        return cellule;
    };
    QList<ColonneTableau> colonnes{{.cellule = defaut,
                                    .largeur = ColonneTableau::Reste,
                                    .largeurMinimale = LargeurMinimale,
                                    .alignement = AlignerDroite}};
    for (Balise balise : Balises) {
        ColonneTableau colonne = colonneBalise(balise, comptes, defauts);
        colonne.aide = aides[int(balise)];
        colonne.clic = [=, this](int i) { emit baliseChoisie(defauts[i], balise); };
        colonne.signe = ColonneTableau::LoupeToujours;
        colonnes << colonne;
    }
    adv_fbSynthese.remplir(colonnes, defauts.size());
}

void SyntheseFacteurs::remplirLiens(int casses)
{
    adv_fbSyntheseLienCasses.remplir(
        {{.cellule = [](int) { return CustomCellDraw(FacteursBloquants::liensCasses(), CelluleTexte, "G"); },
          .largeur = ColonneTableau::Reste,
          .largeurMinimale = LargeurMinimale,
          .alignement = AlignerDroite},
         {.cellule = [=](int) { return celluleNombre(casses); },
          .largeur = int(std::size(Balises)) * LargeurCompte,
          .alignement = AlignerCentre,
          .clic = [this](int) { emit liensChoisis(); },
          .signe = ColonneTableau::LoupeToujours}},
        1);
}
