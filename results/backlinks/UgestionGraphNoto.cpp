#include "results/backlinks/UgestionGraphNoto.h"

#include "charts/UGraphGenerique.h"
#include "resources/texts/VariableTextNoto.h"
#include "results/backlinks/TBacklink_synthese.h"
#include "runtime/text/singulier.h"

namespace {
QString nombre(double valeur)
{
    return formaterValeur("0.##", valeur);
}

// Over many bars there is room for the number alone; the axis says what it counts.
QString etiquetteBarre(const RapportLiens &rapport, const EtiquetteLiens &etiquette, double valeur)
{
    const TexteNoto texte = auSingulier(valeur) ? etiquette.une : etiquette.plusieurs;
    return texte && rapport.sites().size() <= SitesParGraphique ? texte() : "[*NB*]";
}

// Without a value a site keeps its place and its name, next to one that has one.
TGraphique barres(const RapportLiens &rapport, const QList<std::optional<double>> &valeurs, const QString &titreAxe,
                  const EtiquetteLiens &etiquette)
{
    TGraphique g;
    InitialiserGraphique(g);
    g.marges.setTop(20);
    TAxe &gauche = g.axe(c_gauche);
    gauche.titre = titreAxe;
    gauche.format = "#,##0";
    gauche.minimum = 0;
    if (std::ranges::none_of(valeurs, [](std::optional<double> valeur) { return valeur > 0.0; }))
        gauche.maximum = 1;
    g.axe(c_bas).borner(-0.5, std::max<qsizetype>(valeurs.size(), 1) - 0.5);

    TSerie &serie = *CreerSeries(g, 1, gs_barres, 2);
    serie.largeurBarre = 50;
    ParametrerMarques(serie.marques, Qt::black);
    serie.marques.format = "#,##0.##";
    AfficherMarques(g);
    if (std::ranges::none_of(valeurs, &std::optional<double>::has_value))
        return g;
    for (int site = 0; site < valeurs.size(); ++site) {
        const QColor couleur = couleursSeries().value(site, Qt::black);
        const double valeur = valeurs[site].value_or(0);
        serie.ajouter(site, valeur, rapport.nomSite(site), couleur);
        serie.points.last().marque =
            TMarque{etiquetteBarre(rapport, etiquette, valeur), couleur, {}, valeurs[site].has_value()};
    }
    return g;
}

// Each bar is filled up to 100 % by a clear one.
void empilerSurCent(TGraphique &g)
{
    BornerAxeGauche(g, 0, 100);
    g.axe(c_gauche).format = "#0%";
    TSerie &parts = g.series.first();
    parts.empilement = e_empilees100;
    TSerie reste = parts;
    reste.marques.visibles = false;
    reste.points.clear();
    for (TPointGraphique &point : parts.points) {
        point.marque->couleur = Qt::black;
        reste.ajouter(point.x, 100 - point.y, {}, Qt::transparent);
    }
    g.series << reste;
}
} // namespace

GraphEvolution RemplirGraphEvolution(const RapportLiens &rapport, const TBacklink_syntheseEvo &historique, int premier,
                                     CourbeLiens courbe)
{
    using T = struct TextesGraphNoto;
    static const std::pair<TexteNoto, EtiquetteLiens> textes[] = {
        {T::axeLiens, {T::bulleUnLien, T::bulleLiens}},
        {T::axeSites, {T::bulleSites, T::bulleSites}},
        {T::axeLinkJuice, {T::bulleLinkJuice, T::bulleLinkJuice}},
        {T::axeNouveaux, {T::bulleUnLien, T::bulleLiens}}};
    const auto [titreAxe, bulle] = textes[int(courbe)];

    GraphEvolution evolution;
    TGraphique &g = evolution.graphique;
    InitialiserGraphique(g);
    ParametrerLegende(g, c_bas, TLegende::Aucune);
    g.axe(c_bas).dates = true;

    double petit = 0, grand = 0;
    for (int site = premier; site < std::min<int>(premier + SitesParGraphique, rapport.sites().size()); ++site) {
        TSerie &serie = *CreerSeries(g, 1, gs_ligne, 3);
        serie.epaisseur = 2;
        serie.titre = rapport.nomSite(site);
        QStringList &bulles = evolution.bulles.emplaceBack();
        for (const TUnBacklink_syntheseEvo &releve : historique.rapports) {
            const std::optional<double> valeur = releve.valeur(courbe, site);
            if (!valeur)
                continue;
            const bool toutPremier = site == 0 && &releve == &historique.rapports.first();
            petit = toutPremier ? *valeur : std::min(petit, *valeur);
            grand = std::max(grand, *valeur);
            serie.ajouter(jourGraphique(releve.date), *valeur);
            bulles << remplirHTML((auSingulier(*valeur) ? bulle.une : bulle.plusieurs)(),
                                  {{"TITRE", serie.titre},
                                   {"NB", nombre(*valeur)},
                                   {"LG", nombre(*valeur)},
                                   {"DATE", releve.date.toString("dd/MM/yyyy")}});
        }
    }

    TAxe &gauche = g.axe(c_gauche);
    gauche.titre = titreAxe();
    gauche.format = courbe == CourbeLiens::LinkJuice ? "#0.00" : "#,##0";
    gauche.increment = courbe == CourbeLiens::LinkJuice ? 0.01 : 1;
    gauche.grilleTousLes = 3;
    gauche.ecart = 40;
    gauche.borner(std::trunc(petit / 2), grand > 0 ? grand : 1);
    // Room for the circles at the edges.
    gauche.decalageMaximum = g.axe(c_bas).decalageMinimum = g.axe(c_bas).decalageMaximum = 8;
    return evolution;
}

TGraphique RemplirGraphMoyenne(const RapportLiens &rapport, const QList<qint64> &liens)
{
    QList<std::optional<double>> valeurs;
    for (qint64 nombre : liens)
        valeurs << (nombre == TBacklink_synthese::Rien ? std::nullopt : std::optional<double>(nombre));
    return barres(rapport, valeurs, TextesGraphNoto::axeLiens(), mesuresLiens()[MesureLiens::Liens].etiquette);
}

TGraphique RemplirGraphIndicateur(const RapportLiens &rapport, const TBacklink_Qualite &qualite, ModeLiens mode,
                                  const MesureLiens &mesure)
{
    QList<std::optional<double>> valeurs;
    for (int site = 0; site < rapport.sites().size(); ++site) {
        const std::optional<MesuresLiens> &mesures = qualite.mesures(mode, site);
        valeurs << (mesures ? std::optional(mesure.valeur(*mesures)) : std::nullopt);
    }
    TGraphique g = barres(rapport, valeurs, mesure.titreAxe(mode), mesure.etiquette);
    if (mesure.format == MesureLiens::Pourcent)
        empilerSurCent(g);
    else if (mesure.format == MesureLiens::Reel)
        g.axe(c_gauche).format = "#0.##";
    return g;
}
