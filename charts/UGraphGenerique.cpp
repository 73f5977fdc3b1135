/*
 * Gives charts their common look and turns values into text. InitialiserGraphique resets
 * everything but the series, so it has to come before the routines that set the legend or the axis
 * limits, while CreerSeries may run on either side of it. The setters write into the chart data
 * they are handed; nothing is drawn here.
 */
#include "charts/UGraphGenerique.h"

#include "charts/couleurs.h"
#include "resources/texts/screens/TextesPonctuation.h"
#include "runtime/arrondis.h"

#include <cmath>

const QList<QColor> &couleursSeries()
{
    static const QList<QColor> couleurs = [] {
        QList<QColor> liste{0x478DCE, 0x85D12B, 0xFECA42, 0x73D5EC, 0xF6254C,
                            0x8F9291, 0x5B78CE, 0x95FA1E, 0xFEB800, 0x33CAEF};
        // Indexes 10 to 99 become black, so with the default array an eleventh bar series is
        // black, while an eleventh line starts the colours again.
        liste.resize(100, QColor(Qt::black));
        return liste;
    }();
    return couleurs;
}

QColor CouleurSerie(int n)
{
    // The second remainder lifts negative numbers into 0 to 9: -1 gives 9.
    return couleursSeries()[((n % 10) + 10) % 10];
}

QColor CouleurScore(int score)
{
    static const QRgb dizaines[] = {0xEA4C51, 0xEF6843, 0xF9A449, 0xFDC04A, 0xFEE14C,
                                    0xFEFA48, 0xEBFE45, 0xC8EE50, 0xB0E358, 0x88D130};
    if (score < 0 || score > 100)
        return Qt::black;
    // Ten scores share a colour: 57 takes index 5; 100 would give 10 and is held at 9.
    return QColor(dizaines[std::min(score / 10, 9)]);
}

void InitialiserGraphique(TGraphique &graphique)
{
    const QList<TSerie> series = graphique.series;
    graphique = TGraphique();
    graphique.series = series;
    graphique.axe(c_droite).visible = false;
    graphique.axe(c_haut).visible = false;
    TAxe &bas = graphique.axe(c_bas);
    bas.couleurLigne = Couleur::LigneAxe;
    bas.epaisseurLigne = 3;
    bas.couleurEtiquettes = Couleur::Texte;
    bas.couleurGrille = QColor(0xFAFAFA);
    bas.grille = false;
    graphique.axe(c_haut).grille = false;
}

TSerie *CreerSeries(TGraphique &graphique, int nombre, int genre, int style, const QList<QColor> &couleurs)
{
    if (genre >= gs_barres && genre <= gs_camembert) {
        for (int i = 0; i < nombre; ++i) {
            // Counts the series already there, so colours carry on from one call to the next.
            const int k = graphique.series.size();
            TSerie serie;
            serie.genre = TGenreSerie(genre);
            serie.couleur = genre == gs_ligne ? CouleurSerie(k) : couleurs.value(k, Qt::black);
            switch (genre) {
            case gs_barres:
                serie.marques.visibles = style == 1 || style == 2;
                break;
            case gs_barresHorizontales:
                serie.axeX = c_gauche;
                serie.axeY = c_bas;
                serie.largeurBarre = style == 2 ? 80 : 70;
                break;
            case gs_ligne:
                if (style == 3) {
                    serie.epaisseur = 3;
                    serie.cercles = 4;
                }
                break;
            case gs_aire:
                if (style == 3) {
                    serie.cercles = 3;
                    serie.cerclesPleins = true;
                }
                break;
            default:
                break;
            }
            graphique.series.append(serie);
        }
        // The last series starts without marks whatever the style: of three upright bar series in
        // style 1, two show them.
        if (!graphique.series.isEmpty())
            graphique.series.last().marques.visibles = false;
    }
    // With an unknown genre nothing was added, and this is the last series from before.
    return graphique.series.isEmpty() ? nullptr : &graphique.series.last();
}

void SupprimerSeries(TGraphique &graphique)
{
    graphique.series.clear();
}

void ParametrerLegende(TGraphique &graphique, TCote cote, int cases)
{
    graphique.legende.visible = true;
    graphique.legende.valeurs = false;
    graphique.legende.cote = cote;
    if (cases >= TLegende::Aucune && cases <= TLegende::Radios)
        graphique.legende.cases = TLegende::Cases(cases);
}

void BornerAxeGauche(TGraphique &graphique, int minimum, int maximum)
{
    TAxe &axe = graphique.axe(c_gauche);
    axe.minimum.reset();
    axe.maximum.reset();
    if (minimum != maximum)
        axe.borner(minimum, maximum);
}

// Sets the look only; `visibles` stays as it was.
void ParametrerMarques(TStyleMarques &marques, const QColor &couleur)
{
    marques.libelles = true;
    marques.cadre = true;
    marques.couleur = couleur;
    marques.marges = QMargins(10, 2, 10, 2);
}

void ParametrerForme(TMarque &marque, const QColor &couleur)
{
    marque.couleur = couleur;
}

void AfficherMarques(TGraphique &graphique)
{
    for (TSerie &serie : graphique.series)
        serie.marques.visibles = true;
}

QString formaterValeur(const QString &format, double valeur, const QString &separateurDecimal)
{
    // The digits' part of the format, then what stands around it.
    static const QString Signes = "#0,.";
    // In "0 %" the digits' part is "0" and " %" follows the number; the value isn't multiplied, so
    // 45 gives "45 %". A format without such signs gets the number at its end.
    int debut = 0;
    while (debut < format.size() && !Signes.contains(format[debut]))
        ++debut;
    int fin = debut;
    while (fin < format.size() && Signes.contains(format[fin]))
        ++fin;
    const QString chiffres = format.mid(debut, fin - debut);
    const int point = chiffres.indexOf('.');
    const int decimales = point < 0 ? 0 : chiffres.size() - point - 1;
    // "#,##0.00#" allows three decimals and requires two: 1.5 is first written "1.500", then loses
    // one zero.
    const int obligatoires = point < 0 ? 0 : chiffres.mid(point).count('0');

    const double arrondi = arrondir(valeur, decimales);
    QString texte = QString::number(std::abs(arrondi), 'f', decimales);
    for (int enTrop = decimales - obligatoires; enTrop > 0 && texte.endsWith('0'); --enTrop)
        texte.chop(1);
    // Without required decimals a bare point can remain: 12 in "0.##" has become "12." here.
    if (texte.endsWith('.'))
        texte.chop(1);
    if (chiffres.contains(',')) {
        const int virgule = texte.indexOf('.');
        // Goes from right to left so that an insertion doesn't shift the places still to come:
        // 1234567 is parted at 4, then at 1. Stopping above 0 keeps 123 free of a leading
        // separator.
        for (int i = (virgule < 0 ? texte.size() : virgule) - 3; i > 0; i -= 3)
            texte.insert(i, separateurDecimal == "," ? " " : TextesPonctuation::milliers());
    }
    texte.replace('.', separateurDecimal);
    // The sign comes from the rounded value, so what rounds to zero gets no minus.
    return format.left(debut) + (arrondi < 0 ? "-" : "") + texte + format.mid(fin);
}
