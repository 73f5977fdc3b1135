#include "results/positions/graphiques.h"

#include "charts/UGraphGenerique.h"
#include "charts/couleurs.h"
#include "pictures/TFormG.h"
#include "platform/Textes.h"
#include "resources/texts/VariableText.h"
#include "runtime/arrondis.h"
#include "runtime/dateHeure.h"
#include "runtime/text/ecritureAdresse.h"

#include <algorithm>
#include <cmath>
#include <span>

namespace {
const QColor GrisHorsLimites(0xDCDCDC), RougeScore(0xF6274C);

double jour(QDate date)
{
    return jourGraphique(dateHeure(date, QTime(0, 0)));
}

// The scale that the depth belongs to: labels in steps of 1, 10 or 100.
int pasDesPositions(int profondeur)
{
    return profondeur <= 30 ? 1 : profondeur <= 300 ? 10 : profondeur <= 3000 ? 100 : 0;
}

int positionHaute(int profondeur)
{
    return arrondirEntier(1.3 * profondeur);
}

void bornerPeriode(TAxe &bas, int nbMois, const QDateTime &maintenant, double fin)
{
    bas.minimum = jour(maintenant.date().addMonths(-nbMois));
    bas.maximum = fin;
}

// The days from the first report to the one after the last.
std::pair<double, double> etendue(const QList<TEvoPosRapport> &rapports)
{
    const auto [debut, fin] = std::minmax_element(rapports.begin(), rapports.end(),
                                                  [](const auto &a, const auto &b) { return a.date < b.date; });
    return {std::floor(jourGraphique(debut->date)), std::ceil(jourGraphique(fin->date)) + 1};
}

void reglerAxePositions(TAxe &axe, int profondeur, bool zoom)
{
    axe.visible = true;
    axe.inverse = true;
    axe.logarithmique = zoom;
    axe.borner(0, positionHaute(profondeur));
    axe.decalageMaximum = 0;
    axe.decalageMinimum = 5;
    axe.increment = 1;
}

void reglerAxeGauche(TGraphique &g, int profondeur, bool zoom)
{
    TAxe &gauche = g.axe(c_gauche);
    reglerAxePositions(gauche, profondeur, zoom);
    gauche.titre = VariableText::Graphiques::position();
    gauche.grille = false;
    gauche.valeursChoisies = etiquettesPositions(profondeur);
    if (gauche.valeursChoisies.isEmpty())
        gauche.etiquettes = false;
    g.bandes[1].debut = profondeur;
    g.bandes[1].fin = positionHaute(profondeur);
}

TSerie *ajouterHorsLimites(TGraphique &g)
{
    TSerie *serie = CreerSeries(g, 1, gs_barres, 2);
    serie->titre = VariableText::Graphiques::horsLimites();
    serie->couleur = GrisHorsLimites;
    serie->largeurBarre = 100;
    serie->margesCote = false;
    return serie;
}

// The line of the ranks found, and a dashed one that drops out of the ranking and comes back.
void ajouterCourbe(TGraphique &g, const TEvoPosGestionGraph &courbes, int courbe, const QColor &couleur, int profondeur,
                   double horsLimites)
{
    TSerie suite, chute;
    suite.titre = chute.titre = courbes.etudies()[courbe].nom;
    suite.couleur = chute.couleur = couleur;
    suite.epaisseur = chute.epaisseur = 2;
    chute.tirets = true;
    chute.dansLegende = false;
    QList<int> connus; // the line passes over a report whose request failed
    for (int rapport = 0; rapport < courbes.rapports().size(); ++rapport)
        if (courbes.position(courbe, rapport) != TEvoPosGestionGraph::Inconnue)
            connus << rapport;
    const int nombre = connus.size();
    // One for all the reports between two pieces of a line: a report over years has millions of points.
    const auto trouer = [](TSerie &serie, double date) {
        if (serie.points.isEmpty() || !serie.points.last().trou)
            serie.ajouterTrou(date);
    };
    suite.points.reserve(nombre);
    const auto classe = [&](int j) {
        const int position = courbes.position(courbe, connus[j]);
        return position > 0 && position <= profondeur;
    };
    for (int j = 0; j < nombre; ++j) {
        const double date = jourGraphique(courbes.rapports()[connus[j]].date);
        const int position = courbes.position(courbe, connus[j]);
        if (!classe(j)) {
            trouer(suite, date);
            chute.ajouter(date, horsLimites);
            continue;
        }
        suite.ajouter(date, position);
        if ((j == 0 || classe(j - 1)) && (j == nombre - 1 || classe(j + 1)))
            trouer(chute, date);
        else
            chute.ajouter(date, position);
    }
    g.series << suite << chute;
}

void initPositions(TGraphique &g, double debutBande)
{
    InitialiserGraphique(g);
    ParametrerLegende(g, c_bas, TLegende::Aucune);
    TAxe &bas = g.axe(c_bas), &gauche = g.axe(c_gauche);
    bas.dates = true;
    bas.decalageMinimum = 2;
    bas.decalageMaximum = 0;
    bas.increment = 1;
    bas.ecart = 40;
    gauche.inverse = gauche.logarithmique = true;
    g.bandes = {{debutBande, 10, QColor(0xFAFFF7)}, {0, 0, GrisHorsLimites}};
}

// Steps against the right axis, a week each. The chart then starts a little before the first.
void ajouterSemaines(TGraphique &g, std::span<const TGAUneEvoMC> semaines, MesureAnalytics mesure)
{
    TAxe &droite = g.axe(c_droite);
    TSerie *serie = CreerSeries(g, 1, gs_aire, 0);
    serie->couleur = droite.couleurLigne = droite.couleurEtiquettes = CouleurSerie(0);
    serie->axeY = c_droite;
    serie->escalier = true;
    serie->titre = droite.titre = VariableText::Analytics[int(mesure)];
    droite.minimum = 0;
    for (const TGAUneEvoMC &semaine : semaines) {
        if (semaine.clics && mesure != MesureAnalytics::Visites)
            continue;
        serie->ajouter(jour(semaine.dateDebut), semaine.valeur(mesure));
        serie->ajouter(jour(semaine.dateDebut) + 7, 0);
    }
    if (!semaines.empty())
        g.axe(c_bas).minimum = jour(semaines.front().dateDebut) - 10;
}

// The figure of a report with failed requests stays as it is, but doesn't pull the line down.
void ajouterReleve(TSerie &serie, const QDateTime &date, double valeur, bool incomplet)
{
    serie.ajouter(jourGraphique(date), valeur);
    serie.points.last().incertain = incomplet;
}

QString nomDesRangs(const TNbPosGestionGraph::Filtre &filtre)
{
    using VariableText::Analytics;
    switch (filtre.posDebut == 1 ? filtre.posFin - 1 : 0) {
    case 1:
        return Analytics::premieresPositions();
    case 3:
        return Analytics::top3();
    case 10:
        return Analytics::top10();
    default:
        return Analytics::topPositions();
    }
}
} // namespace

QList<double> etiquettesPositions(int profondeur)
{
    const int pas = pasDesPositions(profondeur);
    QList<double> valeurs;
    if (pas == 0)
        return valeurs;
    for (int unite = 1; unite < pas; unite *= 10)
        valeurs << unite;
    for (int i = 1; i <= 10; ++i)
        valeurs << i * pas;
    valeurs << 20 * pas << 30 * pas;
    valeurs.removeIf([profondeur](double valeur) { return valeur > profondeur; });
    return valeurs;
}

void initGraphTauxCouverture(TGraphique &g)
{
    InitialiserGraphique(g);
    g.legende.visible = false;
    TAxe &gauche = g.axe(c_gauche);
    gauche.titre = VariableText::Presence::tauxPresence();
    gauche.decalageMaximum = 5;
    g.axe(c_bas).inclinable = true;
}

void remplirGraphTauxCouverture(TGraphique &g, const TdatasetOR &dataset, const Tgroupe_ListeMC &groupesMC,
                                const QList<int> &taux, TauxPar par, bool zoom)
{
    SupprimerSeries(g);
    g.axe(c_gauche).minimum = 0;
    g.axe(c_gauche).maximum.reset();
    if (!zoom)
        g.axe(c_gauche).maximum = 100;
    TSerie *serie = CreerSeries(g, 1, gs_barres, 1);
    serie->marques.visibles = true;
    serie->marques.format = "0 %";
    serie->marques.couleur = CouleurSerie(0);
    serie->marques.marges = {8, 1, 8, 10};
    serie->marques.image = FormG().getImage(ii_interface_graph_fondMarks);
    const QStringList tops{VariableText::Presence::premierePosition(), VariableText::Presence::top3(),
                           VariableText::Presence::top10()};
    for (int i = 0; i < taux.size(); ++i) {
        const QString nom = par == TauxPar::Tops        ? tops.value(i)
                            : par == TauxPar::Moteurs   ? dataset.moteurs.value(i).nom
                            : par == TauxPar::GroupesMC ? groupesMC.value(i).nom
                                                        : adresseLisible(dataset.urls.value(i).url);
        serie->ajouterBarre(std::max(taux[i], 0), nom);
        if (taux[i] == TAUX_INCONNU)
            serie->points.last().marque.emplace().texte = VariableText::Graphiques::incident();
    }
}

void initGraphScore(TGraphique &g, bool avecCases)
{
    InitialiserGraphique(g);
    ParametrerLegende(g, c_bas, avecCases ? TLegende::Coches : TLegende::Aucune);
    g.axe(c_gauche).titre = VariableText::Score::scoreVisibilite();
    g.axe(c_gauche).minimum = 0;
    g.axe(c_bas).dates = true;
}

void remplirGraphScoreEvolution(TGraphique &g, const TdatasetOR &dataset, int premier, int site,
                                const TTabPositionnement_Score &scores)
{
    SupprimerSeries(g);
    g.axe(c_gauche).format = dataset.urls.size() == 1 && scores.size() == 1 ? "#,##0.00#" : "#,##0";
    for (int i = std::max(premier, 0); i < dataset.urls.size() && g.series.size() < CourbesParPage; ++i) {
        if (site != -1 && dataset.urls[i].id != site)
            continue;
        TSerie *serie = CreerSeries(g, 1, gs_ligne, 3);
        serie->titre = adresseLisible(dataset.urls[i].url);
        for (const TTabPos_Ind_Score &rapport : scores)
            if (rapport.nonSuivis.contains(dataset.urls[i].id))
                serie->ajouterTrou(jourGraphique(rapport.date));
            else if (!rapport.sansReponse)
                ajouterReleve(*serie, rapport.date, rapport.scores.value(i), rapport.incomplet);
    }
}

void initGraphRepartitionScore(TGraphique &g)
{
    InitialiserGraphique(g);
    ParametrerLegende(g, c_bas, TLegende::Aucune);
    g.legende.cadre = true;
    g.axe(c_bas).titre = VariableText::Score::score();
    g.axe(c_gauche).epaisseurLigne = 3;
    g.axe(c_gauche).couleurLigne = Couleur::LigneAxe;
}

void remplirGraphRepartitionScore(TGraphique &g, const TTabPositionnement_RepartitionScore &parts,
                                  const QString &titre1, const QString &titre2)
{
    SupprimerSeries(g);
    g.axe(c_gauche).borner(-0.5, parts.size() - 0.5);
    for (int site = 0; site < (titre2.isEmpty() ? 1 : 2); ++site) {
        TSerie *serie = CreerSeries(g, 1, gs_barresHorizontales, 2);
        serie->titre = site ? titre2 : titre1;
        serie->largeurBarre = site ? 80 : 95;
        serie->margesCote = false;
        for (const TPartDeScore &part : parts)
            serie->ajouterBarre(site ? part.autresSites : part.site, part.nom);
    }
}

void initGraphEvolutionPositions(TGraphique &g)
{
    initPositions(g, 1);
}

void reglerAxesEvolutionPositions(TGraphique &g, const TEvoPosGestionGraph &courbes, int premier, bool zoom,
                                  int profondeur, int nbMois, const QDateTime &maintenant)
{
    SupprimerSeries(g);
    g.axe(c_gauche).titre = VariableText::Graphiques::position();
    TAxe &bas = g.axe(c_bas);
    const auto &rapports = courbes.rapports();
    if (nbMois > 0) {
        bornerPeriode(bas, nbMois, maintenant, jour(maintenant.date().addDays(1)));
    } else {
        bas.minimum = 0;
        bas.maximum.reset();
        if (!rapports.isEmpty()) {
            const auto [debut, fin] = etendue(rapports);
            bas.minimum = debut;
            bas.maximum = fin;
        }
    }
    if (rapports.isEmpty())
        return;

    reglerAxeGauche(g, profondeur, zoom);
    TAxe &droite = g.axe(c_droite);
    reglerAxePositions(droite, profondeur, zoom);
    droite.epaisseurLigne = 0;
    droite.couleurGrille = GrisHorsLimites;
    droite.grille = true;
    droite.valeursChoisies.clear();
    for (int valeur = 1; valeur <= 10 * pasDesPositions(profondeur); valeur *= 10)
        droite.valeursChoisies << valeur;
    droite.valeursChoisies << 20 * pasDesPositions(profondeur) << 30 * pasDesPositions(profondeur);
    droite.valeursChoisies.removeIf([=](double valeur) { return valeur < 1 || valeur > profondeur; });
    droite.etiquettes = !droite.valeursChoisies.isEmpty();

    TSerie *hors = ajouterHorsLimites(g);
    hors->axeY = c_droite;
    hors->origine = profondeur;
    hors->ajouter(jour(maintenant.date()), positionHaute(profondeur));
    const double horsLimites = zoom ? arrondir(1.2 * profondeur) : 1.05 * profondeur;
    const int fin = std::min<int>(premier + CourbesParPage, courbes.etudies().size());
    for (int i = std::max(premier, 0); i < fin; ++i)
        ajouterCourbe(g, courbes, i, CouleurSerie(i - premier), profondeur, horsLimites);
}

void initGraphNbPositions(TGraphique &g)
{
    InitialiserGraphique(g);
    ParametrerLegende(g, c_bas, TLegende::Aucune);
    TAxe &bas = g.axe(c_bas), &gauche = g.axe(c_gauche);
    bas.dates = true;
    bas.increment = 1;
    bas.ecart = 40;
    gauche.increment = 1;
    gauche.decalageMaximum = 5;
    gauche.minimum = 0;
}

void remplirGraphNbPositions(TGraphique &g, const TNbPosGestionGraph &nombres, const TdatasetOR &dataset, int premier,
                             const QDateTime &maintenant)
{
    SupprimerSeries(g);
    g.axe(c_gauche).titre = remplir(VariableText::Analytics::nombreDe(), {{"filtre", nomDesRangs(nombres.filtre())}});
    const int fin = std::min<int>(premier + CourbesParPage, dataset.urls.size());
    for (int i = std::max(premier, 0); i < fin; ++i) {
        TSerie *serie = CreerSeries(g, 1, gs_ligne, 3);
        serie->titre = adresseLisible(dataset.urls[i].url);
        for (int j = 0; j < nombres.rapports().size(); ++j) {
            const TNbPosRapport &rapport = nombres.rapports()[j];
            if (const int nombre = nombres.nombre(i, j))
                ajouterReleve(*serie, rapport.date, nombre, rapport.incomplet);
            else
                serie->ajouterTrou(jourGraphique(rapport.date));
        }
    }
    TAxe &bas = g.axe(c_bas);
    bas.minimum.reset();
    bas.maximum.reset();
    if (const int nbMois = nombres.filtre().nbMois; nbMois > 0)
        bornerPeriode(bas, nbMois, maintenant, jourGraphique(maintenant));
}

void initGraphPerformance(TGraphique &g, bool legendeEnBas)
{
    InitialiserGraphique(g);
    ParametrerLegende(g, legendeEnBas ? c_bas : c_droite, TLegende::Aucune);
    TAxe &gauche = g.axe(c_gauche);
    gauche.titre = VariableText::Score::scoreVisibilite();
    gauche.couleurLigne = gauche.couleurEtiquettes = RougeScore;
    gauche.graduations = true;
    g.axe(c_droite).grille = false;
    g.axe(c_bas).dates = true;
}

void remplirGraphPerformance(TGraphique &g, const TGAPPerformanceGlobal &performance,
                             std::optional<MesureAnalytics> mesure, int idSite, const QDateTime &maintenant)
{
    SupprimerSeries(g);
    TAxe &bas = g.axe(c_bas), &droite = g.axe(c_droite);
    bas.minimum.reset();
    droite.visible = droite.etiquettes = mesure.has_value();
    droite.titre.clear();
    const int site = performance.indiceSite(idSite);
    if (site < 0)
        return;
    const auto sommet = [&g] {
        double plusHaut = 0;
        for (const TPointGraphique &point : std::as_const(g.series.last().points))
            plusHaut = std::max(plusHaut, point.y);
        return plusHaut;
    };

    if (mesure) {
        ajouterSemaines(g, performance.valeursAnaSite(idSite, maintenant.date().addDays(-367), maintenant.date()),
                        *mesure);
        droite.maximum = std::max(1.0, sommet());
    }

    TSerie *score = CreerSeries(g, 1, gs_ligne, 3);
    score->couleur = RougeScore;
    score->titre = VariableText::Score::scoreVisibilite();
    for (auto rapport = performance.rapports().crbegin(); rapport != performance.rapports().crend(); ++rapport)
        if (rapport->dateRapport > maintenant.addDays(-365) && !rapport->sansReponse && !rapport->lignes[site].nonSuivi)
            ajouterReleve(*score, rapport->dateRapport, rapport->lignes[site].score, rapport->incomplet);
    g.axe(c_gauche).borner(0, std::max(1.0, 1.02 * sommet()));
    if (!score->points.isEmpty() && bas.minimum && score->points.first().x < *bas.minimum)
        bas.minimum = score->points.first().x - 10;
}

void initGraphEvolutionAnalytics(TGraphique &g)
{
    initPositions(g, 0);
    g.axe(c_droite).grille = false;
}

void remplirGraphEvolutionAnalytics(TGraphique &g, const TEvoPosGestionGraph &courbes,
                                    const QList<TGAUneEvoMC> &semaines, MesureAnalytics mesure, int profondeur,
                                    int nbMois, const QDateTime &maintenant)
{
    SupprimerSeries(g);
    g.axe(c_gauche).titre = VariableText::Graphiques::position();
    TAxe &bas = g.axe(c_bas), &gauche = g.axe(c_gauche), &droite = g.axe(c_droite);
    const auto &rapports = courbes.rapports();
    const auto premiereSemaine = [&](double depuis) {
        return std::find_if(semaines.begin(), semaines.end(),
                            [&](const TGAUneEvoMC &semaine) { return jour(semaine.dateDebut) >= depuis; });
    };
    double debut = 0;
    bas.maximum.reset();
    if (nbMois > 0) {
        bornerPeriode(bas, nbMois, maintenant, jour(maintenant.date().addDays(1)));
        debut = *bas.minimum;
    } else if (!rapports.isEmpty()) {
        const auto [premierRapport, fin] = etendue(rapports);
        debut = premierRapport - 7;
        bas.maximum = fin;
        if (!semaines.isEmpty() && premiereSemaine(debut) == semaines.end())
            if (const auto semaine = premiereSemaine(premierRapport - 14); semaine != semaines.end())
                debut = jour(semaine->dateDebut) - 1;
    }
    bas.minimum = debut;
    if (rapports.isEmpty())
        return;

    reglerAxeGauche(g, profondeur, true);
    gauche.couleurLigne = gauche.couleurEtiquettes = CouleurSerie(4);
    gauche.graduations = true;
    ajouterHorsLimites(g);
    droite.visible = true;
    if (!semaines.isEmpty()) {
        ajouterSemaines(g, {premiereSemaine(debut), semaines.end()}, mesure);
        bas.minimum = std::min(*bas.minimum, debut); // the reports may begin long before
        droite.graduations = true;
    }
    for (int i = 0; i < courbes.etudies().size(); ++i)
        ajouterCourbe(g, courbes, i, CouleurSerie(4), profondeur, arrondir(1.2 * profondeur));
}
