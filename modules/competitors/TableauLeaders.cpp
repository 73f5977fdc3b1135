#include "modules/competitors/TableauLeaders.h"

#include "controls/ouvrirAdresse.h"
#include "displaykit/pressePapiers.h"
#include "displaykit/tables/TGestionnaireTableau.h"
#include "displaykit/tables/ValeursTableau.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "moduleshell/views/EcranVues.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/VariableTextLead.h"
#include "resources/texts/screens/TextesConcurrence.h"

using namespace VariableTextLead;

// As a cell of the kind CelluleVariation reads it.
static QString codeEvolutionRang(const TEvoLeader &leader, int n)
{
    constexpr int Nouveau = 10000, Disparu = -10000;
    if (leader.jamaisClasse())
        return leader.propre() && !leader.estGroupe() ? "0" : "";
    return QString::number(leader.rang == 0 ? Disparu : leader.nouveau(n) ? Nouveau : leader.evolutionRang());
}

TableauLeaders::TableauLeaders(EcranVues &ecran, TUnPanelContenu &contenu)
    : adv_evoLead(new Grille), m_tableau(ecran.zone().ajouterTableau(adv_evoLead, TableauSimple, false))
{
    QWidget *bande = bandeCopie(TextesConcurrence::copierTableau(), [this] {
        CopierTableau(*adv_evoLead, [this](int colonne, int ligne) { return texteCopie(colonne, ligne); });
    });
    contenu.ajouterVueTableau(new QWidget, adv_evoLead, bande, ecran.creerBandeau(TextesConcurrence::bandeau()))
        ->setMessage(Messages::aucuneValeur());
    m_tableau->SetBulle(&ecran.bulle());
    m_tableau->SetColonneExtensible(Site);
    m_tableau->SetColonneLienTexte(Site);
    m_tableau->SetColonneNiveau(Niveau);
    m_tableau->SetTitresAnnonces(2);
    m_tableau->SetColonnesMarquees(Coche, Site);
    m_tableau->AjouterMain(Site, 0, false, false);
    for (int colonne = Rang; colonne < Site; ++colonne)
        m_tableau->AjouterAlignement(colonne, AlignerCentre);
    m_tableau->AjouterMessageAide(Indice, 0, Aides::score());
    m_tableau->AjouterMessageAide(Site, 0, Aides::regrouper());
    adv_evoLead->setCellule([this](int colonne, int ligne) { return decrire(colonne, ligne); });
    connect(adv_evoLead, &Grille::clic, this, &TableauLeaders::cliquer);
}

void TableauLeaders::remplir(const TgestionEvoLeaders &evolution, int n, const SitesCoches &coches)
{
    m_n = std::min(n, evolution.nombreLeaders());
    QList<LigneLeader> lignes = evolution.lignes(m_n, coches);
    if (!evolution.avecPrecedent())
        lignes.resize(m_n);

    m_tableau->DebutRemplissage();
    m_leaders.clear();
    adv_evoLead->vider();
    // Beside the header: the heading that stays at the top, those of the sections, the two announced at the foot.
    adv_evoLead->setTaille(NombreColonnes, lignes.size() + 7);
    adv_evoLead->setLignesFixes(2);
    adv_evoLead->setLigne(0, {{},
                              Classement::rang(),
                              Classement::evolutionRang(),
                              Classement::indice(),
                              Classement::evolutionIndice(),
                              Classement::site()});
    ecrireTitre(1, titreSection(LigneLeader::Premiers, m_n));
    int ligne = 2;
    std::optional<LigneLeader::Section> section;
    for (const LigneLeader &leader : lignes) {
        if (std::exchange(section, leader.section) != leader.section)
            ecrireTitre(ligne++, titreSection(leader.section, m_n));
        m_leaders.insert(ligne, leader);
        adv_evoLead->setLigne(ligne++, {coches.contains(leader.id) ? "Y" : "N",
                                        leader.rang > 0 ? QString::number(leader.rang) : texteAbsent,
                                        codeEvolutionRang(leader, m_n), QString::number(leader.indice),
                                        QString::number(leader.evolutionIndice()), leader.site});
    }
    ecrireTitre(ligne++, {});
    ecrireTitre(ligne++, {});
    adv_evoLead->setNombreLignes(ligne);
    adv_evoLead->masquerColonne(Niveau);
    for (int colonne : {EvolutionRang, EvolutionIndice})
        adv_evoLead->masquerColonne(colonne, !evolution.avecPrecedent());
    adv_evoLead->setVisible(m_n > 0);
    m_tableau->FinRemplissage();
}

void TableauLeaders::ecrireTitre(int ligne, const QString &titre)
{
    adv_evoLead->setTexte(0, ligne, titre);
    adv_evoLead->setTexte(Niveau, ligne, "0");
    adv_evoLead->fusionner(0, ligne, Niveau);
}

Cellule TableauLeaders::decrire(int colonne, int ligne) const
{
    const QString texte = adv_evoLead->texte(colonne, ligne);
    if (ligne == 0)
        return colonne == Site ? CustomCellDraw(texte, CelluleTitreAvecLien, Classement::regrouper())
                               : CustomCellDraw(texte, CelluleTexte);
    const auto leader = m_leaders.find(ligne);
    if (leader == m_leaders.end())
        return CustomCellDraw(texte, CelluleTitreGroupe);
    switch (colonne) {
    case Coche:
        return CustomCellDraw(texte, CelluleCoche);
    case Rang:
        return CustomCellDraw(texte, CelluleTexte, "G");
    case Indice:
        return CustomCellDraw(texte, CelluleScore);
    case Site:
        return CustomCellDraw(texte, leader->estGroupe() ? CelluleGroupeSites : CelluleTexteCourt,
                              leader->propre() ? "RS" : "BS");
    default:
        return CustomCellDraw(texte, CelluleVariation);
    }
}

QString TableauLeaders::texteCopie(int colonne, int ligne) const
{
    const Cellule cellule = decrire(colonne, ligne);
    if (cellule.genre == CelluleCoche || cellule.texte.isEmpty())
        return {};
    return cellule.genre == CelluleVariation ? GetTexteVariation(cellule.texte.toInt()).texte : cellule.texte;
}

void TableauLeaders::cliquer(int colonne, int ligne)
{
    if (ligne == 0 && colonne == Site)
        emit regroupementDemande(-1);
    if (!m_leaders.contains(ligne))
        return;
    const TEvoLeader leader = m_leaders.value(ligne);
    const bool surLien = colonne == Site && m_tableau->GetSurTexteLien();
    if (surLien && leader.estGroupe()) {
        emit regroupementDemande(-leader.id);
    } else if (surLien && !leader.adresse().isEmpty()) {
        ouvrirAdresse(leader.adresse());
    } else {
        const bool etat = adv_evoLead->texte(Coche, ligne) != "Y";
        adv_evoLead->setTexte(Coche, ligne, etat ? "Y" : "N");
        emit coche(leader.id, leader.site, etat);
    }
}
