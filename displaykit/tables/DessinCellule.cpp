#include "displaykit/tables/DessinCellule.h"

#include "charts/couleurs.h"
#include "displaykit/tables/ValeursTableau.h"
#include "runtime/arrondis.h"

#include <QPainter>

#include <cmath>

DessinCellule::DessinCellule(const EtatTableau &etat, MesureTexte &mesure, QPainter *toile, int colonne, int ligne,
                             const QRect &rect, const Cellule &description)
    : etat(etat), mesure(mesure), toile(toile), colonne(colonne), ligne(ligne),
      description(description), cellule{rect.left(), rect.top(), rect.left() + rect.width(),
                                        rect.top() + rect.height()},
      zone{cellule.gauche + 1, cellule.haut + 1, cellule.droite - 1, cellule.bas - 1}, m_entete(etat.estEntete(ligne))
{
}

int DessinCellule::dessinerImage(int numero, const Cadre &cadre) const
{
    if (toile)
        FormG().dessinerImageCentree(numero, *toile, cadre.rect());
    return largeurImage(numero);
}

void DessinCellule::dessiner3Images(int gauche, int centre, int droite, const Cadre &cadre) const
{
    if (toile)
        FormG().dessinerImage3H(gauche, centre, droite, *toile, cadre.rect());
}

int DessinCellule::hautTexte(const StyleTexte &s, const Cadre &cadre) const
{
    return cadre.haut + arrondirEntier((cadre.hauteur() - mesure.hauteur(s)) / 2.0);
}

int DessinCellule::ecrireTitre(const QString &titre)
{
    const bool triee = etat.estColonneTri(colonne);
    const bool aide = etat.messageAide(colonne, ligne);
    const bool choisie = etat.pageCommeTri && etat.estDansPage(colonne);
    StyleTexte s;
    s.couleur = triee || choisie ? QColor(48, 119, 177) : Couleur::TexteEntete;
    s.souligne = etat.pageCommeTri && etat.colonnesListe.contains(colonne) && !choisie;
    const int largeur = mesure.largeur(s, titre);
    if (toile) {
        const int droite = zone.droite - etat.reserveEntete(colonne);
        const int place = droite - zone.gauche - (alignement == AlignerCentre ? 0 : 6);
        const QString montre = mesure.tronquer(s, titre, largeur > place ? place - 4 : place);
        const int prise = mesure.largeur(s, montre);
        int x = zone.gauche + 8;
        if (alignement == AlignerDroite)
            x = droite - 6 - prise;
        else if (alignement == AlignerCentre)
            x = zone.gauche + std::max(arrondirEntier((droite - zone.gauche - prise) / 2.0), 0);
        mesure.ecrire(*toile, s, x, hautTexte(s, zone), montre);
    }
    const int marge = etat.triable ? 18 : aide || titre.isEmpty() ? 6 : 12; // an icon stands off the next column
    return largeur + 6 + marge + (aide ? 20 : 0);
}

int DessinCellule::ecrireAligne(const QString &texte, bool tronquer)
{
    const bool balises = etat.grille->balises() && !m_entete && (texte.contains(u'<') || texte.contains(u'&'));
    const int pleine = balises ? mesure.largeurBalises(style, texte) : mesure.largeur(style, texte);
    if (cellule.largeur() <= 0)
        return pleine;
    if (balises) {
        Cadre place{zone.gauche + 6, zone.haut, zone.droite - 4, zone.bas};
        if (pleine < place.largeur() && alignement != AlignerGauche)
            place.gauche += (place.largeur() - pleine) / (alignement == AlignerCentre ? 2 : 1);
        if (toile) // one line like its plain neighbours, unless it asks for more
            mesure.ecrireBalises(*toile, style, place.rect(), texte, texte.contains(u"<br") ? place.hauteur() : 0);
        return pleine;
    }
    QString montre = texte;
    int largeur = pleine;
    const int place = zone.largeur() - 10; // the zone is 2 narrower than its cell
    // Other texts may use up their margin before they lose a letter.
    const int limite =
        tronquer && alignement == AlignerGauche ? place : zone.largeur() - (alignement == AlignerCentre ? 0 : 6);
    if (largeur > limite) {
        const QString fin = description.maniere == Cellule::Simple ? description.second : QString();
        montre = mesure.tronquer(style, texte.chopped(fin.size()), place - mesure.largeur(style, fin)) + fin;
        largeur = mesure.largeur(style, montre);
    }
    int x = zone.gauche + 6;
    if (alignement == AlignerDroite)
        x = zone.droite - 6 - largeur - (!tronquer && etat.messageAide(colonne, ligne) ? 20 : 0);
    else if (alignement == AlignerCentre)
        x = zone.gauche + arrondirEntier((zone.largeur() - largeur) / 2.0);
    if (!tronquer && colonne == 0 && etat.estTitre && etat.estTitreRepete(ligne))
        x += 16; // behind the arrow
    if (colonne == etat.colonneLienTexte)
        texteLien = {x, x + largeur};
    if (toile) {
        StyleTexte s = style;
        if (colonne == etat.colonneLienTexte && survolee() && etat.surTexteLien)
            s.souligne = !s.souligne;
        mesure.ecrire(*toile, s, x, hautTexte(s, zone), montre);
    }
    return pleine;
}

int DessinCellule::ecrireTexte(const QString &texte)
{
    int largeur = ecrireAligne(texte, false) + 12;
    if (!etat.colonnesValeurNulle.isEmpty() && etat.colonnesValeurNulle.contains(colonne))
        largeur += largeurImage(ii_icone_loupe) + 6;
    if (!etat.messagesAide.isEmpty() && etat.messageAide(colonne, ligne))
        largeur += 20;
    return largeur;
}

int DessinCellule::ecrireTexteTronque(const QString &texte)
{
    return ecrireAligne(texte, true) + 12;
}

int DessinCellule::ecrireOrdinal(int nombre)
{
    const QString texte = QString::number(nombre);
    const QString suffixe = GetSuffixeOrdinal(nombre);
    StyleTexte petit = style;
    petit.hauteur = 8;
    const int largeurNombre = mesure.largeur(style, texte);
    const int largeur = largeurNombre + mesure.largeur(petit, suffixe) + 2;
    if (toile) {
        int x = zone.gauche + 6;
        if (alignement == AlignerDroite)
            x = zone.droite - largeur - 6;
        else if (alignement == AlignerCentre)
            x = zone.gauche + int(std::floor((zone.largeur() - largeur) / 2.0));
        const int y = hautTexte(style, zone);
        mesure.ecrire(*toile, style, x, y, texte);
        mesure.ecrire(*toile, petit, x + largeurNombre + 2, y - 2, suffixe);
    }
    return largeur + 12;
}

void DessinCellule::dessinerBoutonSurvol()
{
    if (colonne != etat.colonneLienBouton || ligne != etat.ligneSurvolee || !etat.estDonnee(ligne))
        return;
    StyleTexte s;
    s.hauteur = 10;
    s.couleur = Couleur::Lien;
    const int largeur = mesure.largeur(s, etat.titreLienBouton);
    const int hauteur = FormG().getHauteurImage(ii_interface_tab_btSurvolerC);
    const int haut = cellule.haut + arrondirEntier((cellule.hauteur() + 2 - hauteur) / 2.0);
    const Cadre place{cellule.droite - largeur - 29, haut, cellule.droite - 5, haut + hauteur};
    boutonSurvol = {place.gauche, place.droite};
    dessiner3Images(ii_interface_tab_btSurvolerG, ii_interface_tab_btSurvolerC, ii_interface_tab_btSurvolerD, place);
    if (toile)
        mesure.ecrire(*toile, s, place.gauche + (place.largeur() - largeur) / 2,
                      place.haut + (place.hauteur() - 2 - mesure.hauteur(s)) / 2, etat.titreLienBouton);
}
