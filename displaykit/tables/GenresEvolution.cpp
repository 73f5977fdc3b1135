/*
 * Draws values together with their change, and links with their pictures. dessinerEvolution writes
 * the change small at the right edge, takes its room from d.zone and then lets the genre decide
 * how the main value is written. Large numbers branch off to dessinerGrandNombre, where the change
 * follows the centred number. These paths replace d.style and narrow d.zone, so neither is the
 * same afterwards.
 */
#include "displaykit/tables/GenresEvolution.h"

#include "charts/couleurs.h"
#include "displaykit/tables/GenresCellule.h"
#include "displaykit/tables/ValeursTableau.h"
#include "runtime/arrondis.h"

#include "controls/TextesAffichage.h"

namespace {

constexpr int hauteurVariation = 9;

TexteVariation variationDe(const Cellule &cellule)
{
    switch (cellule.genre) {
    case EvolutionPosition: {
        int valeur = 0;
        // Text that is no whole number is kept as it stands, in the neutral colour.
        return lireEntier(cellule.second, valeur) ? GetTexteVariation(valeur)
                                                  : TexteVariation{cellule.second, couleurNeutre};
    }
    case EvolutionReelle:
        return GetTexteVariationReelle(cellule.second);
    case EvolutionInverse:
        return GetTexteVariationReelleInverse(cellule.second);
    case EvolutionSigne: {
        // Without a sign this is no change but a second value, such as a share.
        const QColor couleur = couleurSigne(cellule.codes);
        return {cellule.second, couleur.isValid() ? couleur : couleurNeutre};
    }
    case EvolutionNouveau:
        return {cellule.second, couleurNouveau};
    case EvolutionDisparu:
        return {cellule.second, couleurDisparu};
    default:
        return {cellule.second, couleurNeutre};
    }
}

void ecrireMilieu(DessinCellule &d, const StyleTexte &style, int x, const Cadre &place, const QString &texte)
{
    if (d.toile)
        d.mesure.ecrire(*d.toile, style, x, d.hautTexte(style, place), texte);
}

// A large number with its variation behind it, raised.
int dessinerGrandNombre(DessinCellule &d, bool medaille)
{
    StyleTexte petit;
    petit.hauteur = hauteurVariation;
    const int variation = d.mesure.largeur(petit, d.description.second);
    const int droite = d.zone.droite;
    // The larger of reserve and the change's own width is kept free: in a zone from 0 to 200 with
    // a reserve of 40 and a change of 30, the number gets 0 to 154.
    const Cadre principale = d.zone.avecDroite(droite - std::max(d.description.reserve, variation) - 6);

    d.zone = principale;
    d.style = StyleTexte();
    d.style.hauteur = 18;
    int largeur = d.ecrireTexte(GrouperParTrois(d.description.texte));
    // The number is centred, so the medal at its left takes as much at its right.
    const int minimum = largeur + (medaille ? 2 * 22 : 0) + std::max(d.description.reserve, variation) + 12;
    if (medaille)
        largeur += d.dessinerImage(ii_icone_medail, principale.avecDroite(principale.gauche + 30));

    const QColor couleur = couleurSigne(d.description.codes);
    // Finds the right end of the centred content: 154 wide with a number of 80 gives 117. A medal
    // is already counted in largeur and moves the change further right.
    const int milieu = arrondirEntier((principale.largeur() + largeur) / 2.0);
    Cadre place{principale.gauche + milieu, principale.haut + 7, droite, principale.bas};
    // Without a valid colour the change is not written, though its room stays reserved.
    if (couleur.isValid()) {
        petit.couleur = couleur;
        ecrireMilieu(d, petit, place.gauche + 6, place, d.description.second);
    }
    // Room behind a centred number has to be doubled: 80 with a change of 30 needs 80 + 2 * 36 =
    // 152.
    return std::max(minimum, largeur + 2 * (variation + 6));
}

} // namespace

int dessinerEvolution(DessinCellule &d)
{
    const int genre = d.description.genre;
    if (genre == EvolutionGrandNombre || genre == EvolutionMedaille)
        return dessinerGrandNombre(d, genre == EvolutionMedaille);

    const TexteVariation variation = variationDe(d.description);
    StyleTexte petit;
    petit.hauteur = hauteurVariation;
    petit.couleur = variation.couleur;
    const int largeurVariation = d.mesure.largeur(petit, variation.texte);
    ecrireMilieu(d, petit, d.zone.droite - 6 - largeurVariation, d.zone, variation.texte);
    // Cells with the same reserve keep their main values in line as long as no change is wider
    // than it.
    const int place = std::max(d.description.reserve, largeurVariation) + 6;
    d.zone.droite -= place;

    const bool souligne = d.style.souligne; // of a clickable value
    d.style = StyleTexte();
    d.style.souligne = souligne;
    d.style.appliquerCodes(d.description.codes);
    // Comes after the codes, so that this height wins over one they may set.
    if (genre == EvolutionSigne)
        d.style.hauteur = 11;
    switch (genre) {
    case EvolutionPosition:
        return dessinerPosition(d, d.description.texte) + place;
    case EvolutionRang:
        return dessinerRang(d, d.description.texte) + place;
    case EvolutionNouveau:
    case EvolutionDisparu:
        return d.ecrireTexteTronque(d.description.texte) + place;
    default: // numbers, grouped as those without a variation
        return d.ecrireTexte(GrouperParTrois(d.description.texte)) + place;
    }
}

int dessinerLien(DessinCellule &d)
{
    const Cellule &c = d.description;
    int images[] = {c.image1, c.image2, 0};
    if (c.codes == u"301")
        images[2] = ii_icone_301;
    else if (c.codes == u"302")
        images[2] = ii_icone_302;
    const Cadre zone = d.zone;
    int decalage = 0;
    // A picture number of 0 is an empty slot and leaves no gap. Pictures 16 and 20 wide start at 6
    // and 28, and the text's zone begins at 48.
    for (int image : images) {
        if (image == 0)
            continue;
        const int x = zone.gauche + decalage + 6;
        d.dessinerImage(image, {x, zone.haut, x + d.largeurImage(image), zone.bas});
        decalage += d.largeurImage(image) + 6;
    }
    // The parts follow one another from the left, so another alignment would pull the texts away
    // from the pictures.
    d.alignement = AlignerGauche;
    int largeur = decalage;
    if (!c.texte.isEmpty()) {
        d.style = StyleTexte();
        d.style.hauteur = 12;
        d.style.couleur = Couleur::Lien;
        d.zone = zone.avecGauche(zone.gauche + decalage);
        largeur = decalage + d.ecrireTexte(c.texte);
        decalage += d.mesure.largeur(d.style, c.texte) + 6;
    }
    if (!c.second.isEmpty()) {
        d.style = StyleTexte();
        d.style.couleur = Couleur::TexteSecondaire;
        d.zone = zone.avecGauche(zone.gauche + decalage);
        // decalage already holds the pictures and the first text, so this replaces the earlier sum
        // instead of adding to it.
        largeur = d.ecrireTexteTronque(c.second) + decalage;
    }
    return largeur;
}
