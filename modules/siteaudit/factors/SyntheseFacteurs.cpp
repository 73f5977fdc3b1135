#include "modules/siteaudit/factors/SyntheseFacteurs.h"

#include "displaykit/tables/TGestionnaireTableau.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/siteaudit/factors/GrilleBalises.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/VariableTextAnas.h"
#include "resources/texts/screens/TextesSite.h"

using VariableTextAnas::Aides;
using VariableTextAnas::FacteursBloquants;

SyntheseFacteurs::SyntheseFacteurs(EcranDe<RapportSite> &ecran, const LecturePartagee<SyntheseBalises> &comptes)
    : PartieSite(ecran, "SyntheseFacteurs"), m_comptes(comptes),
      adv_fbSynthese(new GrilleBalises({EtatBalise::Manquante, EtatBalise::Dupliquee})),
      adv_fbSyntheseLienCasses(new Grille),
      m_tableauLiens(ajouterTableau(adv_fbSyntheseLienCasses, TableauSansEntete, false))
{
    construireBalises();
    construireLiens();
    QWidget *suite =
        centrer({bandeCopie(adv_fbSynthese), adv_fbSyntheseLienCasses, bandeCopie(adv_fbSyntheseLienCasses)},
                GrilleBalises::Largeur);
    ajouterContenu()
        ->ajouterVueTableau(new QWidget, adv_fbSynthese, suite, ecran.creerBandeau(TextesSite::bandeauFacteurs()))
        ->largeurFixe = GrilleBalises::Largeur;
    setSousTitre(FacteursBloquants::aideSynthese());
}

void SyntheseFacteurs::construireBalises()
{
    TGestionnaireTableau *tableau = ajouterTableau(adv_fbSynthese, TableauSimple, false);
    adv_fbSynthese->equiper(tableau);
    tableau->AccepterValeurNulle();
    const QString aides[] = {Aides::title(), Aides::description(), Aides::h1()};
    for (Balise balise : Balises) {
        tableau->AjouterColonneValeurNulle(GrilleBalises::colonneDe(balise));
        tableau->AjouterMessageAide(GrilleBalises::colonneDe(balise), 0, aides[int(balise)]);
    }
    tableau->AjouterMessageAide(0, 1, Aides::manquantes());
    tableau->AjouterMessageAide(0, 2, Aides::dupliquees());
    connect(adv_fbSynthese, &Grille::clic, this, [this](int colonne, int ligne) {
        if (colonne > 0 && ligne > 0)
            emit baliseChoisie(adv_fbSynthese->defautDe(ligne), GrilleBalises::baliseDe(colonne));
    });
}

void SyntheseFacteurs::construireLiens()
{
    constexpr int Hauteur = 60;
    Grille *grille = adv_fbSyntheseLienCasses;
    grille->setTaille(2, 1);
    grille->setHauteurDefaut(Hauteur);
    grille->setFixedHeight(Hauteur);
    grille->setCellule([grille](int colonne, int ligne) {
        const QString texte = grille->texte(colonne, ligne);
        return colonne == 0 ? CustomCellDraw(texte, CelluleTexte, "G") : CustomCellDraw(texte, CelluleNombre);
    });
    m_tableauLiens->AjouterAlignement(0, AlignerDroite);
    m_tableauLiens->AjouterAlignement(1, AlignerCentre);
    m_tableauLiens->AjouterColonneLargeurFixe(1, int(std::size(Balises)) * GrilleBalises::LargeurCompte);
    m_tableauLiens->AjouterColonneValeurNulle(1);
    m_tableauLiens->AccepterValeurNulle();
    connect(grille, &Grille::clic, this, [this](int colonne) {
        if (colonne > 0)
            emit liensChoisis();
    });
}

PartieSite::Calcul SyntheseFacteurs::calcul()
{
    return [this, comptes = m_comptes](SourceRequetes &base, const Ptr &rapport) -> Affichage {
        return [this, balises = comptes(base, rapport), liens = FBLigneCompte(base, *rapport)] {
            adv_fbSynthese->remplir(balises);
            m_tableauLiens->DebutRemplissage();
            adv_fbSyntheseLienCasses->setLigne(0, {FacteursBloquants::liensCasses(), QString::number(liens)});
            m_tableauLiens->FinRemplissage();
        };
    };
}
