#include "displaykit/tables/DecorCellule.h"

#include "charts/couleurs.h"
#include "controls/dessinerRectangle.h"

#include <QPainter>

namespace {

const QColor jaune(255, 252, 210), bordJaune(250, 243, 154);
const QColor rose(255, 240, 240), bordRose(255, 208, 208);

int premiereColonne(const DessinCellule &d)
{
    return d.etat.grille->premiereColonneAffichee();
}
int derniereColonne(const DessinCellule &d)
{
    return d.etat.grille->derniereColonneAffichee();
}

// The last column that a merged cell covers.
int finCellule(const DessinCellule &d)
{
    return d.colonne + d.etat.grille->fusion(d.colonne, d.ligne) - 1;
}

// A filled strip that goes on from cell to cell, framed at both ends.
void dessinerBande(DessinCellule &d, const QColor &fond, const QColor &bord, PlageColonnes plage)
{
    const int premiere = premiereColonne(d);
    const int derniere = derniereColonne(d);
    const bool ouvre = d.colonne == std::max(plage.premiere, premiere);
    const bool ferme = finCellule(d) >= std::min(plage.derniere, derniere);
    Cadre bande{d.cellule.gauche, d.zone.haut + 2, d.cellule.droite, d.zone.bas - 4};
    if (ouvre && d.colonne == premiere && d.etat.type == TableauProjets)
        bande.gauche += 10;
    if (ferme && finCellule(d) >= derniere)
        bande.droite -= 1;
    QPainter &p = *d.toile;
    p.fillRect(bande.rect(), fond);
    p.fillRect(bande.gauche, bande.haut, bande.largeur(), 1, bord);
    p.fillRect(bande.gauche, bande.bas, bande.largeur(), 1, bord);
    if (ouvre)
        p.fillRect(bande.gauche, bande.haut, 1, bande.hauteur(), bord);
    if (ferme)
        p.fillRect(bande.droite - 1, bande.haut, 1, bande.hauteur(), bord);
}

void dessinerPage(DessinCellule &d)
{
    QPainter &p = *d.toile;
    p.fillRect(d.cellule.rect(), Couleur::FondEntete);
    const QColor bord(204, 204, 204);
    if (d.colonne == d.etat.page.premiere)
        p.fillRect(d.cellule.gauche, d.cellule.haut, 1, d.cellule.hauteur(), bord);
    if (d.colonne == d.etat.page.derniere)
        p.fillRect(d.cellule.droite - 1, d.cellule.haut, 1, d.cellule.hauteur(), bord);
}

void dessinerFondEntete(DessinCellule &d)
{
    struct Pieces
    {
        int gauche, centre, droite, separateur;
    };
    static constexpr Pieces grand{ii_interface_tabP_entetePG, ii_interface_tabP_enteteC, ii_interface_tabP_enteteDD,
                                  ii_interface_tabP_enteteT},
        choisi{ii_interface_tab_enteteSelPG, ii_interface_tab_enteteSelC, ii_interface_tab_enteteSelDD,
               ii_interface_tab_enteteT},
        page{ii_interface_tab_enteteSelMultiPG, ii_interface_tab_enteteSelMultiC, ii_interface_tab_enteteSelMultiDD,
             ii_interface_tab_enteteT},
        simple{ii_interface_tab_entetePG, ii_interface_tab_enteteC, ii_interface_tab_enteteDD,
               ii_interface_tab_enteteT};
    const bool triee = d.etat.estColonneTri(d.colonne);
    const bool dansPage = d.etat.estDansPage(d.colonne);
    const Pieces &pieces = d.etat.type == TableauProjets                ? grand
                           : triee || (dansPage && d.etat.pageCommeTri) ? choisi
                           : dansPage                                   ? page
                                                                        : simple;
    d.dessiner3Images(d.colonne == premiereColonne(d) ? pieces.gauche : 0, pieces.centre,
                      finCellule(d) >= derniereColonne(d) ? pieces.droite : pieces.separateur, d.cellule);
    if (triee) {
        bool descendant = false;
        for (const CritereTri &critere : d.etat.grille->criteresTri())
            if (critere.colonne == d.colonne)
                descendant = critere.descendant;
        const int fleche = descendant ? ii_interface_tabTrie_decroissant : ii_interface_tabTrie_croissant;
        FormG().dessinerImage(fleche, *d.toile, d.cellule.droite - 13, d.cellule.haut + (descendant ? 13 : 7));
    }
}

void dessinerLoupe(DessinCellule &d)
{
    const QString &texte = d.etat.grille->texte(d.colonne, d.ligne);
    if (!d.etat.estValeurNonNulle(d.colonne, texte))
        return;
    const bool active = d.survolee();
    const Cadre place = d.zone.avecDroite(d.zone.gauche + d.largeurImage(ii_icone_loupe) + 12);
    if (active && d.toile) {
        const QRect boite(d.zone.gauche, d.zone.haut + 3, d.zone.largeur() - 1, d.zone.hauteur() - 8);
        d.toile->fillRect(boite, jaune);
        d.toile->setPen(bordJaune);
        d.toile->setBrush(Qt::NoBrush);
        dessinerRectangle(*d.toile, boite);
    }
    d.dessinerImage(active ? ii_icone_loupe : ii_icone_loupeInactive, place);
    d.style.souligne = true;
    d.style.couleur = Couleur::Lien;
}

void dessinerAide(DessinCellule &d)
{
    if (!d.etat.messageAide(d.colonne, d.ligne))
        return;
    const int x = d.cellule.droite - d.etat.retraitAide(d.colonne, d.ligne);
    const int hauteur = FormG().getHauteurImage(ii_icone_tableauAide);
    FormG().dessinerImage(ii_icone_tableauAide, *d.toile, x, d.cellule.haut + (d.cellule.hauteur() - hauteur) / 2);
}

} // namespace

void dessinerFondSimple(DessinCellule &d)
{
    if (d.toile)
        d.toile->fillRect(d.cellule.gauche, d.cellule.bas - 1, d.cellule.largeur(), 1, Couleur::LigneTableau);
}

void dessinerFondGroupe(DessinCellule &d)
{
    d.dessiner3Images(ii_interface_tab_regroupementG, ii_interface_tab_regroupementC, ii_interface_tab_regroupementD,
                      d.cellule);
    if (!d.etat.estTitreRepete(d.ligne) || d.colonne != premiereColonne(d) || !d.toile)
        return;
    FormG().dessinerImage(ii_interface_tabTrie_decroissant, *d.toile, d.cellule.gauche + 10, d.cellule.haut + 13);
    if (finCellule(d) >= derniereColonne(d))
        FormG().dessinerImage(ii_interface_tabTrie_decroissant, *d.toile, d.cellule.droite - 16, d.cellule.haut + 13);
}

void dessinerFondCellule(DessinCellule &d)
{
    const EtatTableau &etat = d.etat;
    const bool donnee = !d.entete();
    const bool loupe = donnee && !etat.colonnesValeurNulle.isEmpty() && !etat.aidesColonne.contains(d.colonne);
    if (!d.toile) {
        if (loupe)
            dessinerLoupe(d);
        return;
    }
    QPainter &p = *d.toile;
    if (!donnee) {
        dessinerFondEntete(d);
        dessinerAide(d);
        return;
    }
    const bool groupe = etat.estLigneGroupe(d.ligne);
    const bool dansPage = etat.estDansPage(d.colonne);
    if (dansPage)
        dessinerPage(d);
    if (groupe)
        p.fillRect(d.cellule.gauche, d.cellule.haut, d.cellule.largeur(), 1, QColor(209, 209, 209));
    else
        p.fillRect(d.cellule.gauche, d.cellule.bas - 1, d.cellule.largeur(), 1, Couleur::LigneTableau);

    const PlageColonnes toutes{0, etat.grille->nombreColonnes() - 1};
    if (etat.lignesMarquees.contains(d.ligne))
        dessinerBande(d, rose, bordRose, toutes);
    if (d.ligne == etat.ligneSurvolee && etat.colonnesMarquees.contient(etat.colonneSurvolee) &&
        etat.colonnesMarquees.contient(d.colonne))
        dessinerBande(d, jaune, bordJaune, etat.colonnesMarquees);
    if (etat.colonneComparee >= 0 && !etat.valeurSurlignee.isEmpty() &&
        etat.grille->texte(etat.colonneComparee, d.ligne) == etat.valeurSurlignee)
        dessinerBande(d, jaune, bordJaune, toutes);
    dessinerAide(d);
    if (groupe)
        dessinerFondGroupe(d);
    if (loupe)
        dessinerLoupe(d);
}
