/*
 * Draws a cell's content by the number of its kind. dessinerGenre looks the number up in the
 * genres table and calls the function found there, which returns the width that the content needs.
 * A measuring pass runs through the same functions, so those that paint directly test d.toile
 * first. Many of them move the edges of d.zone or change d.style before they write, so code that
 * needs the former zone afterwards copies it beforehand.
 */
#include "displaykit/tables/GenresCellule.h"

#include "charts/UGraphGenerique.h"
#include "charts/couleurs.h"
#include "displaykit/tables/DecorCellule.h"
#include "displaykit/tables/ValeursTableau.h"
#include "pictures/densite.h"
#include "runtime/arrondis.h"

#include "controls/UGestionnaireGraphiqueCommun.h"
#include "controls/UZeltoCommun.h"
#include "resources/texts/VariableTexteCommunes.h"

#include <QPainter>

#include <cmath>
#include <iterator>

// Each function draws one kind in the cell's zone, or only measures it when there is no painter.

namespace {

using Genre = int (*)(DessinCellule &);

QString texteActions()
{
    return TexteActionsAnalyse::actions();
}
QString texteVariation()
{
    return TexteListeProjets::variation();
}
QString textePlanifier()
{
    return TexteListeProjets::lienPlanifier();
}

bool estOui(const QString &texte)
{
    // Any text other than "y" or "Y", the empty one included, means no.
    return texte.compare(QLatin1String("y"), Qt::CaseInsensitive) == 0;
}

int dessinerVide(DessinCellule &)
{
    return 0;
}

int dessinerTexte(DessinCellule &d)
{
    return d.ecrireTexte(d.description.texte);
}

int dessinerTexteCourt(DessinCellule &d)
{
    return d.ecrireTexteTronque(d.description.texte);
}

int dessinerPositionSeule(DessinCellule &d)
{
    return dessinerPosition(d, d.description.texte);
}

int dessinerRangSeul(DessinCellule &d)
{
    return dessinerRang(d, d.description.texte);
}

int dessinerNombre(DessinCellule &d)
{
    return d.ecrireTexte(GrouperParTrois(d.description.texte));
}

int dessinerVariation(DessinCellule &d)
{
    int valeur = 0;
    // Text that cannot be read as a whole number draws nothing and asks for no width. The other
    // kinds that read an integer from their text do the same.
    if (!lireEntier(d.description.texte, valeur))
        return 0;
    const TexteVariation variation = GetTexteVariation(valeur);
    d.style.couleur = variation.couleur;
    return d.ecrireTexte(variation.texte);
}

int dessinerTexteRouge(DessinCellule &d)
{
    d.style.couleur = QColor(255, 0, 0);
    return d.ecrireTexteTronque(d.description.texte);
}

// The sign of a menu at the right end of a row that has one, and "Actions" where the name leaves room for it.
void dessinerActions(DessinCellule &d, int finNom)
{
    // The sign keeps the last 42 pixels of the zone, a figure that the functions below repeat when
    // they shorten the name and add up widths.
    d.dessinerImage(ii_icone_deplier, d.zone.avecGauche(d.zone.droite - 42));
    if (!d.toile || !d.survolee() || d.etat.surTexteLien)
        return;
    StyleTexte s;
    s.couleur = QColor(209, 201, 101);
    const QString texte = texteActions();
    // Places the word so that it ends where the sign's zone begins: with the right edge at 300 and
    // a word 50 wide, x is 300 - 50 - 48 + 6 = 208, and the word ends at 258 = 300 - 42.
    const int x = d.zone.droite - d.mesure.largeur(s, texte) - 48 + 6;
    if (x > finNom)
        d.mesure.ecrire(*d.toile, s, x, d.hautTexte(s, d.zone), texte);
}

// The row's name as a link, as long as the menu sign lets it.
int dessinerNomAvecActions(DessinCellule &d, int hauteur, int retrait)
{
    d.style.gras = true;
    d.style.hauteur = hauteur;
    d.style.couleur = Couleur::Lien;
    // The full, uncut width of the name counts here, and it is measured after bold and height are
    // set because both change it. A name too long for its cell thus leaves no room for the word.
    const int finNom = d.zone.gauche + retrait + d.mesure.largeur(d.style, d.description.texte) + 12;
    // Must come before the zone is narrowed, since the sign is placed from the original right
    // edge.
    dessinerActions(d, finNom);
    d.zone.gauche += retrait;
    // The menu's 42 pixels come off only when the cell has a width; the callers add them to the
    // width they return in either case.
    d.zone.droite -= d.cellule.largeur() > 0 ? 42 : 0;
    return d.ecrireTexteTronque(d.description.texte);
}

int dessinerProjet(DessinCellule &d)
{
    d.dessinerImage(ii_icone_projet, d.zone.avecDroite(d.zone.gauche + 55));
    // Adds the indent of the name and the room of the menu sign, so a written width of 100 asks
    // for 180.
    return dessinerNomAvecActions(d, 16, 38) + 38 + 42;
}

int dessinerLigneActions(DessinCellule &d)
{
    return dessinerNomAvecActions(d, 13, 0) + 42;
}

int dessinerLigneActionsLogo(DessinCellule &d)
{
    // Kept because dessinerNomAvecActions moves both edges of d.zone, while the logo is placed
    // from the original ones.
    const Cadre zone = d.zone;
    const int largeur = dessinerNomAvecActions(d, 13, 0);
    const int logo = d.largeurImage(ii_localisable_logoVJX_17hRed);
    const int x = zone.gauche + largeur + 15;
    // The logo is left out where it would touch the menu sign, but the returned width still counts
    // it. In a zone from 0 to 200 with a logo of 40, a name of 100 puts it at 115 to 155, before
    // 158, and it is drawn; a name of 110 would end it at 165, and it is not.
    if (x + logo < zone.droite - 42)
        d.dessinerImage(ii_localisable_logoVJX_17hRed, {x, zone.haut, x + logo, zone.bas});
    return largeur + logo + 15 + 42;
}

// The two forms of a date that is stored as a number of days.
int dessinerDate(DessinCellule &d, QString (*forme)(const QDateTime &, const QDateTime &))
{
    if (d.etat.type == TableauProjets)
        d.zone.gauche += 5;
    const QString &texte = d.description.texte;
    // Text that is no number is written as it stands instead of being turned into a date.
    if (!EstNombre(texte))
        return d.ecrireTexte(texte);
    return d.ecrireTexte(forme(dateDepuisNombre(LireNombre(texte)), QDateTime::currentDateTime()));
}

int dessinerDateEcoulee(DessinCellule &d)
{
    return dessinerDate(d, TexteDepuis);
}
int dessinerDateRelative(DessinCellule &d)
{
    return dessinerDate(d, TexteDateRelative);
}

int dessinerAjoutColonne(DessinCellule &d)
{
    // Drawn from the corner of the cell itself, not from d.zone as the other pictures are.
    if (d.toile)
        FormG().dessinerImage(ii_interface_tab_entetePlus, *d.toile, d.cellule.gauche, d.cellule.haut);
    return d.largeurImage(ii_interface_tab_entetePlus);
}

// A button inside a cell: its frame, its picture and its title.
int dessinerBouton(DessinCellule &d, int largeur, bool sur, int image, int retraitImage, const QString &titre)
{
    const int hauteur = FormG().getHauteurImage(ii_interface_btAnalyserC);
    const int gauche = d.zone.gauche + 6;
    // Centres the button by its picture's height: a zone 30 high and a picture of 20 leave 5
    // pixels above it.
    const int haut = d.zone.haut + (d.zone.hauteur() - hauteur) / 2;
    const Cadre place{gauche, haut, gauche + largeur, haut + hauteur};
    // Set before the painter is tested, so a measuring pass records the button's left and right
    // edges too.
    d.bouton = {place.gauche, place.droite};
    if (!d.toile)
        return largeur;
    // The flag alone does not say which row is meant, so the row is compared as well; otherwise
    // the button would light up in each row.
    const bool actif = sur && d.ligne == d.etat.ligneSurvolee;
    if (actif)
        d.dessiner3Images(ii_interface_btAnalyserSG, ii_interface_btAnalyserSC, ii_interface_btAnalyserSD, place);
    else
        d.dessiner3Images(ii_interface_btAnalyserG, ii_interface_btAnalyserC, ii_interface_btAnalyserD, place);
    const int x = d.zone.gauche + retraitImage;
    d.dessinerImage(image, {x, place.haut, x + d.largeurImage(image), place.bas});
    StyleTexte s;
    s.couleur = actif ? Couleur::Texte : Couleur::TexteSecondaire;
    d.mesure.ecrire(*d.toile, s, x + d.largeurImage(image) + 4, d.hautTexte(s, place), titre);
    return largeur;
}

int dessinerAnalyserPage(DessinCellule &d)
{
    const QString titre = NomModulePage();
    // The 18 pixels are 6 before the logo, 4 between logo and title and 8 behind the title. The
    // logo's offset of 12 counts from the zone, and the button itself starts 6 pixels in.
    const int largeur = d.mesure.largeur(StyleTexte(), titre) + d.largeurImage(ii_localisable_logoPAGE_P) + 18;
    dessinerBouton(d, largeur, d.etat.surLienIcone, ii_localisable_logoPAGE_P, 12, titre);
    // Moves the zone to the button's right edge, so that the address is written behind it.
    d.zone.gauche += largeur + 6;
    d.style.souligne = true;
    d.style.couleur = Couleur::Lien;
    return d.ecrireTexte(URLSansProtocole(d.description.texte)) + largeur + 6;
}

int dessinerPlanifier(DessinCellule &d)
{
    const QString titre = textePlanifier();
    // Here 12 pixels lie before the picture, 4 between it and the title and 26 behind the title,
    // 42 in all.
    const int largeur = d.mesure.largeur(StyleTexte(), titre) + d.largeurImage(ii_icone_calendrier) + 42;
    return dessinerBouton(d, largeur, d.etat.surLienIcone, ii_icone_calendrier, 18, titre) + 24;
}

// A picture before the text.
int dessinerImageTexte(DessinCellule &d, int numero)
{
    const int image = d.largeurImage(numero);
    d.dessinerImage(numero, d.zone.avecDroite(d.zone.gauche + image + 12));
    // The text starts 6 pixels beyond the picture's width, and the same sum goes into the result:
    // a picture of 16 adds 22 to the width of the text.
    d.zone.gauche += image + 6;
    return image + d.ecrireTexte(d.description.texte) + 6;
}

int dessinerIncident(DessinCellule &d)
{
    // Starts from a fresh style, so nothing that was set on d.style before reaches the text.
    d.style = StyleTexte();
    d.style.souligne = true;
    d.style.couleur = couleurBaisse;
    return dessinerImageTexte(d, ii_icone_attention);
}

int dessinerGroupeSites(DessinCellule &d)
{
    // The colour is the only part of the former style that survives the reset below.
    const QColor couleur = d.style.couleur;
    d.style = StyleTexte();
    d.style.souligne = true;
    d.style.couleur = couleur;
    return dessinerImageTexte(d, ii_icone_regroupementSiteCONC);
}

int dessiner301(DessinCellule &d)
{
    return dessinerImageTexte(d, ii_icone_301);
}
int dessiner302(DessinCellule &d)
{
    return dessinerImageTexte(d, ii_icone_302);
}
int dessiner303(DessinCellule &d)
{
    return dessinerImageTexte(d, ii_icone_303);
}

int dessinerTendance(DessinCellule &d)
{
    int tendance = 0;
    if (!lireEntier(d.description.texte, tendance))
        return 0;
    const QString titre = texteVariation();
    StyleTexte s;
    s.couleur = QColor(194, 194, 194);
    const int largeur = d.mesure.largeur(s, titre);
    const int icone = FormG().getImageTendance(tendance);
    const int hauteur = FormG().getHauteurImage(ii_interface_tab_variationFondC);
    const int haut = d.zone.haut + (d.zone.hauteur() - hauteur) / 2;
    // The frame follows the zone's width and leaves 46 pixels free at its right.
    const Cadre place{d.zone.gauche + 6, haut, d.zone.droite - 46, haut + hauteur};
    d.dessiner3Images(ii_interface_tab_variationFondG, ii_interface_tab_variationFondC, ii_interface_tab_variationFondD,
                      place);
    if (d.toile)
        d.mesure.ecrire(*d.toile, s, place.gauche + 6, d.hautTexte(s, place), titre);
    d.dessinerImage(icone, place.avecGauche(place.gauche + 6 + largeur + 6));
    // The 70 pixels are 6 before the frame, 6 before the title, 6 between title and icon, 6 behind
    // the icon and the 46 right of the frame, so at this width the icon still fits inside the
    // frame.
    return largeur + d.largeurImage(icone) + 70;
}

int dessinerModule(DessinCellule &d)
{
    const std::pair<QString, int> logos[] = {
        {NomModulePerf(), ii_localisable_logoPERF_P}, {NomModuleConc(), ii_localisable_logoCONC_P},
        {NomModulePop(), ii_localisable_logoPOP_P},   {NomModuleSite(), ii_localisable_logoSITE_P},
        {NomModuleInd(), ii_localisable_logoIND_P},   {NomModulePage(), ii_localisable_logoPAGE_P}};
    // A name that matches none of the modules gets no logo, but its text is indented all the same
    // and stays in line with the others.
    for (const auto &[nom, logo] : logos)
        if (d.description.texte == nom)
            d.dessinerImage(logo, d.zone.avecDroite(d.zone.gauche + 35));
    d.zone.gauche += 30;
    d.style.hauteur = 10;
    d.style.couleur = Qt::black;
    // Covers the indent of 30 and 15 pixels to spare.
    return d.ecrireTexte(d.description.texte) + 45;
}

void dessinerBarre(DessinCellule &d, int gauche, bool avecSigne)
{
    // A share with decimals has its bar too: the link rank of a page is one.
    const QString &texte = d.description.texte;
    int entier = 0;
    // With the sign the text must be a whole number, without it any number will do; other text
    // leaves the cell without a bar.
    if (!d.toile || !(avecSigne ? lireEntier(texte, entier) : EstNombre(texte)))
        return;
    // A zone 40 high gives a bar of 25, one 20 high gives 14 instead of 5.
    const int hauteur = std::max(d.zone.hauteur() - 15, 14); // low rows still have room for the number
    const QRect place(gauche, d.zone.haut + (d.zone.hauteur() - hauteur) / 2, d.zone.droite - 6 - gauche, hauteur);
    d.toile->setFont(PoliceArial(10));
    // The value is held between 0 and 100 before it is handed on, so 130 arrives as 100 and -5 as
    // 0.
    DessinerBarreProgression(*d.toile, place, std::clamp(LireNombre(texte), 0.0, 100.0), avecSigne, true,
                             d.description.codes);
}

int dessinerProgression(DessinCellule &d)
{
    d.dessinerImage(ii_interface_tab_Prog, {d.zone.gauche, d.zone.haut - 1, d.zone.gauche + 36, d.zone.bas - 1});
    dessinerBarre(d, d.zone.gauche + 36, true);
    // The bar stretches with the zone and has no natural width, so a fixed one is asked for, even
    // when the text gives no bar. The two percentage kinds do likewise with 110.
    return 130;
}

int dessinerPourcentage(DessinCellule &d)
{
    dessinerBarre(d, d.zone.gauche + 6, true);
    return 110;
}

int dessinerPourcentageSansSigne(DessinCellule &d)
{
    dessinerBarre(d, d.zone.gauche + 6, false);
    return 110;
}

int dessinerPageRank(DessinCellule &d)
{
    return d.ecrireTexte(TexteNoteSur10(d.description.texte));
}

// A small coloured square before the text.
int dessinerCarre(DessinCellule &d, const QColor &fond, const QColor &bord)
{
    if (d.toile) {
        d.toile->setPen(bord);
        d.toile->setBrush(fond);
        // The square sits at a fixed distance from the top and is not centred, so it does not move
        // down in a higher row.
        d.toile->drawRect(d.zone.gauche + 6, d.zone.haut + 11, 8, 8);
    }
    d.zone.gauche += 15;
    return d.ecrireTexteTronque(d.description.texte) + 18;
}

int dessinerSerie(DessinCellule &d)
{
    int serie = 0;
    // Without a number in the codes the colour follows the row: row 1 takes the first colour of
    // the list.
    if (!lireEntier(d.description.codes, serie))
        serie = d.ligne - 1;
    const QList<QColor> &couleurs = couleursSeries();
    // A number outside the list, such as the -1 that row 0 leads to, gives black instead of
    // reading past the list.
    const QColor fond = serie >= 0 && serie < couleurs.size() ? couleurs[serie] : QColor(Qt::black);
    // The border is the fill at 80 percent of each part, so 200 becomes 160.
    const auto sombre = [](int partie) { return arrondirEntier(partie * 0.8); };
    d.style.gras = true;
    return dessinerCarre(d, fond, QColor(sombre(fond.red()), sombre(fond.green()), sombre(fond.blue())));
}

int dessinerEtat(DessinCellule &d)
{
    // Only row 1 can take the first pair of colours, and a '2' in its codes gives it the second
    // pair as well.
    const bool premier = !d.description.codes.contains(u'2') && d.ligne == 1;
    return premier ? dessinerCarre(d, Couleur::PremierePage, QColor(52, 160, 128))
                   : dessinerCarre(d, Couleur::SecondePage, QColor(175, 110, 21));
}

int dessinerIcone(DessinCellule &d, int numero, int marge)
{
    // The margin only widens the result; it does not move the picture.
    return d.dessinerImage(numero, d.zone) + marge;
}

int dessinerAjouter(DessinCellule &d)
{
    // genreDessineEntete admits this kind in the header row, hence a picture of its own there.
    // dessinerRetirer works the same way.
    return d.entete() ? dessinerIcone(d, ii_icone_ajouterAuGroupeTout, 0)
                      : dessinerIcone(d, ii_icone_ajouterAuGroupe, 4);
}

int dessinerRetirer(DessinCellule &d)
{
    return d.entete() ? dessinerIcone(d, ii_icone_supprimerAuGroupeTout, 0)
                      : dessinerIcone(d, ii_icone_supprimerAuGroupe, 4);
}

int dessinerDrapeau(DessinCellule &d, QImage (TFormG::*drapeau)(int) const)
{
    int indice = 0;
    if (!lireEntier(d.description.texte, indice))
        return 0;
    // The member pointer chooses the set of flags, so countries and languages share the reading,
    // the centring and the null test.
    const QImage image = (FormG().*drapeau)(indice);
    if (d.toile && !image.isNull())
        FormG().dessinerGraphiqueCentre(image, *d.toile, d.zone.rect());
    return tailleImage(image).width();
}

int dessinerPays(DessinCellule &d)
{
    return dessinerDrapeau(d, &TFormG::getDrapeauNatio);
}
int dessinerLangue(DessinCellule &d)
{
    return dessinerDrapeau(d, &TFormG::getDrapeauLangue);
}

int dessinerReserve(DessinCellule &d)
{
    int largeur = 0;
    // Draws nothing and only keeps room: codes of "80" ask for 80 pixels, codes that are no whole
    // number for none.
    return lireEntier(d.description.codes, largeur) ? largeur : 0;
}

int dessinerCoche(DessinCellule &d)
{
    return dessinerIcone(
        d, estOui(d.description.texte) ? ii_interface_checkBox_cocher : ii_interface_checkBox_nonCocher, 8);
}

int dessinerRadio(DessinCellule &d)
{
    return dessinerIcone(d, estOui(d.description.texte) ? ii_interface_radio_cocher : ii_interface_radio_nonCocher, 8);
}

int dessinerTitreGroupe(DessinCellule &d)
{
    dessinerFondGroupe(d);
    StyleTexte s;
    s.couleur = QColor(125, 125, 125);
    if (d.toile)
        d.mesure.ecrire(*d.toile, s, d.zone.gauche + 20, d.hautTexte(s, d.zone), d.description.texte);
    // Gives 0 although it writes, so that a long heading does not ask its column to grow.
    return 0;
}

int dessinerScore(DessinCellule &d)
{
    int score = 0;
    if (!lireEntier(d.description.texte, score))
        return 0;
    // A negative score stands for a missing one and gets the text for absence, without a picture.
    if (score < 0)
        return d.ecrireTexte(texteAbsent);
    // An 'N' in the codes replaces the picture alone; the score is still written below.
    const int icone = d.description.codes.contains(u'N') ? int(ii_conc_neutre) : FormG().getImageScore(score);
    const int largeur = d.dessinerImage(icone, d.zone) + 12;
    // Picture and number are given the same zone, so the wider of the two decides and they are not
    // added up.
    return std::max(largeur, d.ecrireTexte(QString::number(score)));
}

int dessinerTitreAvecLien(DessinCellule &d)
{
    const int largeur = d.ecrireTitre(d.description.texte);
    StyleTexte s;
    s.souligne = true;
    s.couleur = Couleur::TexteEntete;
    const QString &lien = d.description.codes;
    const int icone = d.largeurImage(ii_icone_regroupementSiteCONC);
    // The link is laid out from the right edge: with that edge at 400, a link of 100 and an icon
    // of 16, the icon starts at 246 and the text runs from 268 to 368, which leaves 32 pixels
    // free.
    const int x = d.zone.droite - d.mesure.largeur(s, lien) - icone - 38;
    if (d.toile && !lien.isEmpty()) {
        d.dessinerImage(ii_icone_regroupementSiteCONC, {x, d.zone.haut, x + icone, d.zone.bas});
        d.mesure.ecrire(*d.toile, s, x + icone + 6, d.hautTexte(s, d.zone), lien);
    }
    // Only the title counts towards the width; the link asks for none.
    return largeur;
}

int dessinerNoeud(DessinCellule &d)
{
    return dessinerIcone(d, d.etat.grille->noeudReplie(d.ligne) ? ii_icone_nodePlus : ii_icone_nodeMoins, 6);
}

int dessinerTexteDecale(DessinCellule &d)
{
    // Indents the text by the width of a picture that is not drawn here, plus 6.
    d.zone.gauche += d.largeurImage(ii_icone_loupeInactive) + 6;
    return d.ecrireTexteTronque(d.description.texte);
}

int dessinerOk(DessinCellule &d)
{
    return dessinerIcone(d, ii_icone_ok, 0);
}
int dessinerPasOk(DessinCellule &d)
{
    return dessinerIcone(d, ii_icone_pasok, 0);
}
int dessinerVoir(DessinCellule &d)
{
    return dessinerIcone(d, ii_icone_voir, 12);
}
int dessinerSupprimer(DessinCellule &d)
{
    return dessinerIcone(d, ii_icone_supprimerLigne, 6);
}
int dessinerModifierModele(DessinCellule &d)
{
    return dessinerIcone(d, ii_icone_modelEdit, 12);
}
int dessinerSupprimerModele(DessinCellule &d)
{
    return dessinerIcone(d, ii_icone_modelSupp, 12);
}
int dessinerDupliquerModele(DessinCellule &d)
{
    return dessinerIcone(d, ii_icone_modelDupliquer, 12);
}
int dessinerMail(DessinCellule &d)
{
    return dessinerIcone(d, ii_icone_mail, 0);
}

int dessinerPdf(DessinCellule &d)
{
    return dessinerIcone(d, estOui(d.description.texte) ? ii_icone_pdfS : ii_icone_pdf, 8);
}

int dessinerHtml(DessinCellule &d)
{
    return dessinerIcone(d, estOui(d.description.texte) ? ii_icone_htmlS : ii_icone_html, 8);
}

int dessinerFavori(DessinCellule &d)
{
    return dessinerIcone(d, estOui(d.description.texte) ? ii_icone_favorisS : ii_icone_favoris, 8);
}

int dessinerVerrou(DessinCellule &d)
{
    const int verrou = d.largeurImage(ii_icone_verrou);
    const Cadre zone = d.zone;
    // Takes the lock's room away before the text is written, so that a long text is cut ahead of
    // the lock. The lock itself then needs the zone saved above.
    d.zone.droite -= verrou + 12;
    const int largeur = d.ecrireTexteTronque(d.description.texte);
    d.dessinerImage(ii_icone_verrou, zone.avecGauche(zone.droite - verrou - 12));
    return largeur + verrou + 12;
}

// In the order of GenreCellule.
const Genre genres[] = {
    dessinerVide,                 // 0
    dessinerTexte,                // 1
    dessinerTexteCourt,           // 2
    dessinerPositionSeule,        // 3
    dessinerRangSeul,             // 4
    dessinerNombre,               // 5
    dessinerVariation,            // 6
    dessinerTexteRouge,           // 7
    dessinerProjet,               // 8
    dessinerDateEcoulee,          // 9
    dessinerAjoutColonne,         // 10
    dessinerAnalyserPage,         // 11
    dessinerSupprimer,            // 12
    dessinerIncident,             // 13
    dessinerTendance,             // 14
    dessinerLigneActions,         // 15
    dessinerModule,               // 16
    dessinerDateRelative,         // 17
    dessinerProgression,          // 18
    dessinerPlanifier,            // 19
    dessinerPageRank,             // 20
    dessinerSerie,                // 21
    dessinerAjouter,              // 22
    dessinerRetirer,              // 23
    dessinerPays,                 // 24
    dessinerLangue,               // 25
    dessinerReserve,              // 26
    dessinerCoche,                // 27
    dessinerTitreGroupe,          // 28
    dessinerScore,                // 29
    dessinerGroupeSites,          // 30
    dessinerTitreAvecLien,        // 31
    dessinerNoeud,                // 32
    dessinerEtat,                 // 33
    dessinerTexteDecale,          // 34
    dessinerOk,                   // 35
    dessinerPasOk,                // 36
    dessinerPourcentage,          // 37
    dessiner301,                  // 38
    dessiner302,                  // 39
    dessinerPourcentageSansSigne, // 40
    dessinerVoir,                 // 41
    dessinerRadio,                // 42
    dessinerVerrou,               // 43
    dessinerPdf,                  // 44
    dessinerHtml,                 // 45
    dessinerFavori,               // 46
    dessinerModifierModele,       // 47
    dessinerSupprimerModele,      // 48
    dessinerDupliquerModele,      // 49
    dessinerMail,                 // 50
    dessinerLigneActionsLogo,     // 51
    dessiner303,                  // 52
};
// Catches a kind added to the enum without a function here, or the reverse. It cannot notice two
// entries in the wrong order, which would draw one kind as another, so a new function must go at
// the place of its number.
static_assert(std::size(genres) == nombreGenresCellule);

} // namespace

int dessinerPosition(DessinCellule &d, const QString &texte)
{
    int position = 0;
    if (!lireEntier(texte, position))
        return 0;
    // Positions past the last one that counts are shown as absent, without a picture.
    if (position > dernierePosition)
        return d.ecrireTexte(texteAbsent);
    const int icone = d.dessinerImage(FormG().getImagePosition(position), d.zone) + 12;
    // The ordinal is written in the same zone as the picture, so the larger width holds for both.
    return std::max(icone, d.ecrireOrdinal(position));
}

int dessinerRang(DessinCellule &d, const QString &texte)
{
    int rang = 0;
    if (!lireEntier(texte, rang))
        return 0;
    // Has the same limit as dessinerPosition but no picture, so the text alone gives the width.
    return rang > dernierePosition ? d.ecrireTexte(texteAbsent) : d.ecrireOrdinal(rang);
}

int dessinerGenre(DessinCellule &d, int genre)
{
    // The bounds are tested before the table is read; a number outside it draws nothing and gives
    // 0.
    return genre >= 0 && genre < nombreGenresCellule ? genres[genre](d) : 0;
}
