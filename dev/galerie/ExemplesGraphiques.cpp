/*
 * Builds nine sample charts out of fixed names, a fixed day and a repeatable number generator, so
 * they look the same on every run. Each function initialises its own chart, sets the axes and the
 * legend, adds the series and returns the chart by value. The two charts with one bar per site
 * share a helper that writes the names below the bars. The list at the end calls every function
 * and gives each chart its title.
 */
#include "ExemplesGraphiques.h"

#include "charts/UGraphGenerique.h"

#include <cmath>

namespace {
// positions() reads the first five entries without checking, so the list can't get shorter than
// that.
const QStringList Sites{"www.exemple.fr", "boutique.exemple.com", "www.concurrent.fr", "blog.voisin.org",
                        "www.annuaire.net"};
// Dates on the charts are numbers of days, so 7 is a week. The day is fixed because the current
// one would change the charts.
const double Aujourdhui = jourGraphique(QDateTime(QDate(2024, 6, 20), QTime(9, 0)));

// The same "random" numbers on every run.
int hasard(int i, int max)
{
    // The product wraps around in 32 bits, as unsigned arithmetic may; the shift drops its 8 low
    // bits, and the remainder falls between 0 and max - 1. For i = 1 the shifted value is
    // 10368889, which gives 289 for a max of 300. A max of 0 would divide by zero, and i = 0
    // always gives 0.
    return int((quint32(i) * 2654435761u >> 8) % quint32(max));
}

TGraphique positions()
{
    // The deepest position that is followed. The axes go on to 1.3 times that, 130, to leave room
    // for the grey band of sites out of range.
    const int d = 100;
    TGraphique g;
    InitialiserGraphique(g);
    ParametrerLegende(g, c_bas, 0);
    g.axe(c_bas).dates = true;
    g.axe(c_bas).borner(Aujourdhui - 180, Aujourdhui + 1);
    for (TCote cote : {c_gauche, c_droite}) {
        TAxe &axe = g.axe(cote);
        axe.visible = true;
        axe.inverse = axe.logarithmique = true;
        axe.borner(0, 1.3 * d);
        axe.decalageMinimum = 5;
        axe.valeursChoisies = {1, 10, 100};
    }
    g.axe(c_gauche).titre = "Position";
    g.axe(c_gauche).grille = false;
    // The left axis also gets 20, 30 and so on up to 90; the right one keeps 1, 10 and 100.
    for (int i = 20; i < d; i += 10)
        g.axe(c_gauche).valeursChoisies.append(i);
    g.bandes = {{1, 10, QColor(0xFAFFF7)}, {double(d), 1.3 * d, QColor(0xDCDCDC)}};

    // A single bar that starts from 100 and ends at 130, in the grey of the band, so that the
    // legend can name that band.
    TSerie *hors = CreerSeries(g, 1, gs_barres, 2);
    hors->titre = "HORS LIMITES";
    hors->couleur = QColor(0xDCDCDC);
    hors->axeY = c_droite;
    hors->origine = d;
    hors->largeurBarre = 100;
    hors->margesCote = false;
    hors->ajouter(Aujourdhui, 1.3 * d);
    for (int s = 0; s < 5; ++s) {
        // Each site has two series of the same colour: a solid line for the positions in range and
        // a dashed one for the falls out of it. Only the first is in the legend, or each site
        // would be listed twice.
        TSerie suite, chute;
        suite.titre = chute.titre = Sites[s];
        suite.couleur = chute.couleur = CouleurSerie(s);
        suite.epaisseur = chute.epaisseur = 2;
        chute.tirets = true;
        chute.dansLegende = false;
        // 0 means that the site isn't found: for site 0 that is at r = 7 and 18. Outside the 25
        // readings the answer is 1, so the first and last ones don't pass for the edge of a fall.
        // Otherwise the range grows with the site, from 2 or 3 for site 0 to between 28 and 64 for
        // site 4.
        const auto position = [s](int r) {
            if (r < 0 || r > 24)
                return 1;
            return (r + 3 * s) % 11 == 7 ? 0 : 1 + int(std::pow(2.2, s + 0.2) * (1 + hasard(r * 7 + s, 5) / 3.0));
        };
        for (int r = 0; r <= 24; ++r) {
            // The 24 steps of 7.4 days cover 177.6 of the 180 days on the axis.
            const double jour = Aujourdhui - 180 + r * 7.4;
            if (position(r) > 0 && position(r) <= d) {
                suite.ajouter(jour, position(r));
                // The dashed line only needs the points next to a fall. For site 0, missing at r =
                // 7, it gets a gap at 5, the real positions at 6 and 8, and 120 in between, which
                // lies inside the grey band; the solid line has its gap at 7.
                if (position(r - 1) > 0 && position(r + 1) > 0)
                    chute.ajouterTrou(jour);
                else
                    chute.ajouter(jour, position(r));
            } else {
                suite.ajouterTrou(jour);
                chute.ajouter(jour, 1.2 * d);
            }
        }
        g.series << suite << chute;
    }
    return g;
}

TGraphique performance()
{
    TGraphique g;
    InitialiserGraphique(g);
    ParametrerLegende(g, c_bas, 0);
    g.axe(c_bas).dates = true;
    TSerie *visites = CreerSeries(g, 1, gs_aire, 0);
    visites->titre = "Visites hebdomadaires";
    visites->axeY = c_droite;
    visites->escalier = true;
    for (int s = 0; s < 50; ++s) {
        const double jour = Aujourdhui - 350 + 7 * s;
        // Each week is two points, its visits and then 0 seven days later, where the next week
        // starts, so the steps draw separate columns. The largest possible value is 400 + 392 +
        // 299 = 1091, just under the axis limit of 1100.
        visites->ajouter(jour, 400 + 8 * s + hasard(s, 300));
        visites->ajouter(jour + 7, 0);
    }
    TSerie *score = CreerSeries(g, 1, gs_ligne, 3);
    score->titre = "Score de visibilité";
    score->couleur = QColor(0xF6274C);
    // The twelfth point falls on the fixed day, and no score can pass 2100 + 990 + 699 = 3789,
    // under the limit of 3800.
    for (int r = 0; r < 12; ++r)
        score->ajouter(Aujourdhui - 330 + r * 30, 2100 + 90 * r + hasard(r, 700));
    TAxe &gauche = g.axe(c_gauche), &droite = g.axe(c_droite);
    gauche.titre = "Score de visibilité";
    gauche.couleurEtiquettes = gauche.couleurLigne = score->couleur;
    gauche.graduations = true;
    gauche.borner(0, 3800);
    droite.visible = true;
    droite.grille = false;
    droite.titre = "Visites hebdomadaires";
    droite.couleurEtiquettes = droite.couleurLigne = CouleurSerie(0);
    droite.borner(0, 1100);
    return g;
}

TGraphique repertoires()
{
    TGraphique g;
    InitialiserGraphique(g);
    g.legende.visible = g.legende.valeurs = true;
    g.legende.cote = c_droite;
    TSerie *camembert = CreerSeries(g, 1, gs_camembert, 0);
    camembert->marques.cadre = camembert->marques.libelles = true;
    camembert->marques.marges = {6, 2, 6, 2};
    // The pages add up to 1000, which is why dividing by 10 below gives the percentage: 412 pages
    // are 41.2%. Changed figures must keep that sum.
    const QList<std::pair<QString, int>> parts{{"catalogue", 412}, {"actualites", 230}, {"produits", 151},
                                               {"guides", 88},     {"presse", 61},      {"contact", 12},
                                               {"Autres", 37},     {"*RACINE*", 9}};
    for (int i = 0; i < parts.size(); ++i) {
        const auto &[nom, pages] = parts[i];
        camembert->ajouterBarre(pages, QString("%1 : \r%2 pages (%3%)").arg(nom).arg(pages).arg(pages / 10.0),
                                CouleurSerie(i));
        // The slice gets a mark of its own first, because the next line dereferences it to give it
        // the slice's colour.
        camembert->points.last().marque = TMarque();
        ParametrerForme(*camembert->points.last().marque, CouleurSerie(i));
    }
    return g;
}

TGraphique distances()
{
    TGraphique g;
    InitialiserGraphique(g);
    ParametrerLegende(g, c_droite, 0);
    g.axe(c_bas).minimum = 0;
    g.axe(c_bas).increment = 1;
    g.axe(c_gauche).grille = false;
    const QStringList libelles{"pages à 1 clic",  "pages à 2 clics", "pages à 3 clics",
                               "pages à 4 clics", "pages à 5 clics", "pages à +5 clics"};
    for (int groupe = 0; groupe < 4; ++groupe) {
        TSerie *serie = CreerSeries(g, 1, gs_barresHorizontales, 2);
        serie->empilement = e_empilees;
        serie->titre = QStringList{"Catalogue", "Actualités", "Guides d'achat", "Espace presse"}[groupe];
        // The divisor is 1 at three clicks and grows on both sides, to 3 at one click and 4 beyond
        // five, so the bars bulge in the middle. The division is between integers.
        for (int i = 0; i < 6; ++i)
            serie->ajouterBarre(hasard(groupe * 6 + i, 140) / (1 + std::abs(i - 2)), libelles[i]);
    }
    return g;
}

TGraphique balises()
{
    TGraphique g;
    InitialiserGraphique(g);
    const QStringList noms{"A", "TEXTE", "H5", "H4", "H3", "H2", "H1", "TITLE"};
    for (int page = 0; page < 2; ++page) {
        TSerie *serie = CreerSeries(g, 1, gs_barresHorizontales, 2);
        serie->empilement = e_superposees;
        serie->couleur = page ? QColor(0xFB9D1E) : QColor(0x4BE5B7);
        serie->marques.visibles = serie->marques.libelles = true;
        // The first page counts below zero and the second above, which sets their bars back to
        // back. The divisor goes 1, 1, 2, 2, 3, 3, 4, 4, so the rarer tags have shorter bars.
        for (int i = 0; i < noms.size(); ++i)
            serie->ajouterBarre((page ? 1 : -1) * (1 + hasard(i + 8 * page, 40) / (1 + i / 2)), noms[i]);
    }
    TAxe &valeurs = g.axe(c_bas);
    valeurs.titre = "Nombre d'apparitions de la balise dans la page";
    // The longest bar is 14 and 16.8 is 1.2 times that. Equal limits on both sides keep zero in
    // the middle.
    valeurs.borner(-16.8, 16.8);
    // The minus sign only serves to send bars to the left, so a count of -10 is written 10.
    valeurs.surEtiquette = [](double, QString texte) { return texte.remove('-'); };
    g.axe(c_gauche).titre = "Type de balise";
    g.axe(c_gauche).etiquettes = g.axe(c_gauche).grille = false;
    g.axe(c_gauche).couleurLigne = QColor(0xCFCFCF);
    g.axe(c_gauche).position = 50;
    return g;
}

// Names of the sites under bars that have places of their own on the hidden top axis.
void nommerSites(TGraphique &g)
{
    // Both axes need the same range, here -0.5 to 4.5, for bar i of the top axis to stand over
    // name i of the bottom one.
    for (TCote cote : {c_bas, c_haut})
        g.axe(cote).borner(-0.5, Sites.size() - 0.5);
    TSerie *noms = CreerSeries(g, 1, gs_ligne, 1);
    noms->dansLegende = false;
    // The points lie at -1000, far under the left axis, which both callers start at 0: only their
    // labels are wanted.
    for (int i = 0; i < Sites.size(); ++i)
        noms->ajouter(i, -1000, Sites[i]);
}

TGraphique diversite()
{
    TGraphique g;
    InitialiserGraphique(g);
    g.axe(c_gauche).titre = "Diversité des ancres";
    g.axe(c_gauche).format = "#0%";
    BornerAxeGauche(g, 0, 100);
    for (int partie = 0; partie < 2; ++partie) {
        TSerie *serie = CreerSeries(g, 1, gs_barres, 2);
        serie->axeX = c_haut;
        serie->empilement = e_empilees100;
        serie->largeurBarre = 50;
        ParametrerMarques(serie->marques, Qt::black);
        serie->marques.visibles = partie == 0;
        for (int i = 0; i < Sites.size(); ++i) {
            const double part = 12 + 17.3 * i;
            // The second part completes the first to 100 and is transparent. Without it, stacking
            // to 100% would stretch every bar to full height; with it site 1 stops at 29.3.
            serie->ajouterBarre(partie ? 100 - part : part, QString("%1 %").arg(part),
                                partie ? QColor(Qt::transparent) : CouleurSerie(i));
        }
    }
    nommerSites(g);
    return g;
}

TGraphique liens()
{
    TGraphique g;
    InitialiserGraphique(g);
    g.axe(c_gauche).titre = "Nombre de backlinks";
    g.axe(c_gauche).minimum = 0;
    for (int i = 0; i < Sites.size(); ++i) {
        TSerie *serie = CreerSeries(g, 1, gs_barres, 1);
        serie->axeX = c_haut;
        serie->empilement = e_superposees;
        serie->largeurBarre = 50;
        ParametrerMarques(serie->marques, serie->couleur);
        // The same arguments give the same number twice, so the label agrees with the bar: 1189
        // for site 1.
        serie->ajouter(i, 300 + hasard(i, 4000), QString("%1 backlinks").arg(300 + hasard(i, 4000)));
    }
    AfficherMarques(g);
    nommerSites(g);
    // The last series is the one that nommerSites() has just added, so this must stay after that
    // call.
    g.series.last().marques.visibles = false;
    return g;
}

TGraphique presence()
{
    TGraphique g;
    InitialiserGraphique(g);
    ParametrerLegende(g, c_bas, 1);
    g.axe(c_gauche).titre = "Pages indexées";
    g.axe(c_bas).dates = true;
    const QStringList moteurs{"Moteur A (France)", "Moteur B", "Moteur C (Belgique)"};
    for (int m = 0; m < moteurs.size(); ++m) {
        TSerie *serie = CreerSeries(g, 1, gs_ligne, 3);
        serie->titre = moteurs[m];
        for (int r = 0; r < 9; ++r) {
            // The second engine misses two readings, to show a line that breaks off and starts
            // again. The three lines never cross: their values start at 2000, 4000 and 6000 and
            // vary by less than 1500.
            if (m == 1 && (r == 3 || r == 4))
                serie->ajouterTrou(Aujourdhui - 240 + 30 * r);
            else
                serie->ajouter(Aujourdhui - 240 + 30 * r, 2000 * (m + 1) + hasard(9 * m + r, 1500));
        }
    }
    return g;
}

TGraphique leaders()
{
    TGraphique g;
    InitialiserGraphique(g);
    g.axe(c_gauche).grille = false;
    g.axe(c_bas).surEtiquette = [](double valeur, const QString &texte) { return valeur > 100 ? QString() : texte; };
    TSerie *serie = CreerSeries(g, 1, gs_barresHorizontales, 2);
    serie->marques.visibles = true;
    for (int i = 0; i < 20; ++i) {
        const int score = std::max(3, 100 - 5 * i);
        // Place 19 goes to the first site and 0 to the last, with scores from 100 down to 5 in
        // steps of 5.
        serie->ajouter(19 - i, score, QString("www.site-leader-%1.fr").arg(i + 1), CouleurScore(score));
    }
    return g;
}
} // namespace

QList<ExempleGraphique> exemplesGraphiques()
{
    // EcranExemple picks charts by their place here, so a new one belongs at the end.
    return {
        {"Positions", positions()},           {"Score et visites", performance()}, {"Répertoires", repertoires()},
        {"Distance par groupe", distances()}, {"Balises dos à dos", balises()},    {"Diversité à 100 %", diversite()},
        {"Liens par site", liens()},          {"Pages indexées", presence()},      {"Sites leaders", leaders()}};
}
