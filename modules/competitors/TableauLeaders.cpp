#include "modules/competitors/TableauLeaders.h"

#include "controls/ouvrirAdresse.h"
#include "displaykit/pressePapiers.h"
#include "displaykit/tables/ValeursTableau.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "moduleshell/views/EcranVues.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/VariableTextLead.h"
#include "resources/texts/screens/TextesConcurrence.h"

using namespace VariableTextLead;

namespace {
Cellule celluleVariation(int variation)
{
    Cellule cellule = CustomCellDraw(QString::number(variation), CelluleVariation);
    cellule.copie = GetTexteVariation(variation).texte;
    return cellule;
}

Cellule celluleEvolutionRang(const TEvoLeader &leader, int n)
{
    constexpr int Nouveau = 10000, Disparu = -10000;
    if (leader.jamaisClasse())
        return leader.propre() && !leader.estGroupe() ? celluleVariation(0) : Cellule();
    return celluleVariation(leader.rang == 0 ? Disparu : leader.nouveau(n) ? Nouveau : leader.evolutionRang());
}

Cellule celluleCoche(bool cochee)
{
    Cellule cellule = CustomCellDraw(cochee ? "Y" : "N", CelluleCoche);
    cellule.copie = "";
    return cellule;
}

Cellule celluleSite(const TEvoLeader &leader)
{
    return CustomCellDraw(leader.nom(), leader.estGroupe() ? CelluleGroupeSites : CelluleTexteCourt,
                          leader.propre() ? "RS" : "BS");
}
} // namespace

TableauLeaders::TableauLeaders(EcranVues &ecran, TUnPanelContenu &contenu)
    : m_tableau(&ecran.zone(), TableauSimple, false)
{
    Grille *grille = m_tableau.grille;
    QWidget *bande = bandeCopie(TextesConcurrence::copierTableau(), [grille] { CopierTableau(*grille); });
    contenu
        .ajouterVueTableau(
            {.grille = grille, .bande = bande, .bandeau = ecran.creerBandeau(TextesConcurrence::bandeau())})
        ->setMessage(Messages::aucuneValeur());
    m_tableau.gestionnaire->SetBulle(&ecran.bulle());
}

void TableauLeaders::remplir(const TgestionEvoLeaders &evolution, int n, const SitesCoches &coches)
{
    m_coches = coches;
    const int meilleurs = std::min(n, evolution.nombreLeaders()); // what the headings count
    const bool comparee = evolution.avecPrecedent();

    struct Ligne : LigneLeader
    {
        QString titre = {}; // of a section, which begins there
    };
    QList<Ligne> lignes;
    std::optional<LigneLeader::Section> section;
    for (const LigneLeader &leader : meilleurs > 0 ? evolution.lignes(n, coches) : QList<LigneLeader>()) {
        if (!comparee && leader.section != LigneLeader::Premiers)
            break;
        if (std::exchange(section, leader.section) != leader.section)
            lignes.append({{}, titreSection(leader.section, meilleurs)});
        lignes.append({leader});
    }

    const auto premiereCellule = [=, this](int i) {
        return lignes[i].titre.isEmpty() ? celluleCoche(m_coches.contains(lignes[i].id))
                                         : CustomCellDraw(lignes[i].titre, CelluleTitreGroupe);
    };
    const auto celluleRang = [=](int i) {
        return CustomCellDraw(lignes[i].rang > 0 ? QString::number(lignes[i].rang) : texteAbsent, CelluleTexte, "G");
    };
    m_tableau.remplir(
        {{.cellule = premiereCellule},
         {.titre = Classement::rang(), .cellule = celluleRang, .alignement = AlignerCentre},
         {.titre = Classement::evolutionRang(),
          .cellule = [=](int i) { return celluleEvolutionRang(lignes[i], n); },
          .visible = comparee,
          .alignement = AlignerCentre},
         {.titre = Classement::indice(),
          .cellule = [=](int i) { return CustomCellDraw(QString::number(lignes[i].indice), CelluleScore); },
          .aide = Aides::score(),
          .alignement = AlignerCentre},
         {.titre = Classement::evolutionIndice(),
          .cellule = [=](int i) { return celluleVariation(lignes[i].evolutionIndice()); },
          .visible = comparee,
          .alignement = AlignerCentre},
         {.titre = CustomCellDraw(Classement::site(), CelluleTitreAvecLien, Classement::regrouper()),
          .cellule = [=](int i) { return celluleSite(lignes[i]); },
          .aide = Aides::regrouper(),
          .largeur = ColonneTableau::Reste,
          .clicTexte = [=, this](int i) { ouvrir(lignes[i]); },
          .clicTitre = [this] { emit regroupementDemande(-1); }}},
        lignes.size(),
        {.clic = [=, this](int i) { cocher(lignes[i]); },
         .estTitre = [=](int i) { return !lignes[i].titre.isEmpty(); },
         .titresEntiers = true,
         .annonces = 2});
}

void TableauLeaders::ouvrir(const TEvoLeader &leader)
{
    if (leader.estGroupe())
        emit regroupementDemande(-leader.id);
    else if (!leader.adresse().isEmpty())
        ouvrirAdresse(leader.adresse());
    else
        cocher(leader);
}

void TableauLeaders::cocher(const TEvoLeader &leader)
{
    const bool etat = !m_coches.remove(leader.id);
    if (etat)
        m_coches.insert(leader.id, leader.site);
    m_tableau.grille->repeindre();
    emit coche(leader.id, leader.site, etat);
}
