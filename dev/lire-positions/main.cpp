// Prints a table of the rank tracker as its view first shows it, to check figures without a display.

#include "charts/UGraphGenerique.h"
#include "querystores/SQL_communs.h"
#include "querystores/ouvrirBase.h"
#include "resources/texts/VariableText.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesErreurs.h"
#include "results/positions/TGAPPerformanceGlobal.h"
#include "results/positions/TGAPPerformanceMC.h"
#include "results/positions/TGAPPerformanceSite.h"
#include "results/positions/TSynthesePos.h"
#include "results/positions/meilleuresPositions.h"
#include "results/positions/scores.h"
#include "results/positions/tableauPositions.h"
#include "runtime/text/AdressesWeb.h"

#include <QCoreApplication>

#include <cstdio>

using VariableText::Analytics;
using VariableText::Colonnes;

namespace {
constexpr char Usage[] = "usage: lire-positions PROJECT REPORT TABLE [WEEKS]\n"
                         "TABLE: meilleures, nombres, analyser, sites, mots-cles, pages, mot-cle=ID or page=PATH";

// The first `colonnes` cells; all without.
void ecrire(const QStringList &cellules, qsizetype colonnes = -1)
{
    std::puts(cellules.mid(0, colonnes).join('\t').toUtf8().constData());
}

QString avec(const QString &valeur, const QString &variation)
{
    return variation.isEmpty() ? valeur : valeur + " (" + variation + ')';
}

QString signe(std::optional<double> variation, const QString &absente = {})
{
    if (!variation)
        return absente;
    return *variation == 0 ? "=" : (*variation > 0 ? "+" : "") + formaterValeur("0.##", *variation);
}

QString chiffre(const ValeurComparee &c, const QString &unite = {}, const QString &sansVariation = {})
{
    return avec(c.valeur ? formaterValeur("0.##", *c.valeur) + unite : "-", signe(c.variation, sansVariation));
}

QString entier(int nombre)
{
    return nombre > 0 ? QString::number(nombre) : "-";
}

QString rang(const RangCompare &r, const QString &nouveau)
{
    if (r.inconnu)
        return VariableText::Graphiques::incident();
    const std::optional<int> variation = r.variation();
    return avec(entier(r.rang), variation == PositionNouvelle   ? nouveau
                                : variation == PositionDisparue ? TexteMarquesTableau::disparu()
                                                                : signe(variation));
}

void meilleures(SourceRequetes &base, const RapportPositions &rapport)
{
    const int compare = rapport.comparables.idPrecedent();
    const auto precedent = compare > 0 ? PositionsTrouvees::charger(base, rapport.ids.projet, compare) : nullptr;
    const CubeMeilleurePos cube(rapport.dataset, *rapport.positions(base), precedent.get());
    const GrilleMeilleurePos grille = construireGrilleMeilleuresPositions(cube, rapport.groupesMC, Axe::Moteurs, 0);
    QStringList cellules{grille.coin};
    for (const auto &colonne : grille.colonnes)
        cellules << colonne.nom;
    ecrire(cellules);
    for (const auto &ligne : grille.lignes) {
        cellules = {ligne.nom};
        for (const RangCompare &r : ligne.rangs)
            cellules << rang(r, TexteMarquesTableau::nouveau());
        ecrire(cellules);
    }
}

void nombres(SourceRequetes &base, const RapportPositions &rapport)
{
    const TSynthesePos synthese(base, rapport, chargerIntervalles(base),
                                {.idRapportCompare = rapport.comparables.idPrecedent()});
    QStringList cellules{synthese.entete()};
    for (const IntervalleSynthese &intervalle : synthese.intervalles)
        cellules << intervalle.entete();
    ecrire(cellules);
    for (const auto &ligne : synthese.lignes) {
        cellules = {ligne.nom};
        for (const TUnResultatSyntPos &resultat : ligne.resultats)
            cellules << avec(entier(resultat.nombre), signe(resultat.variation));
        ecrire(cellules);
    }
}

void analyser(SourceRequetes &base, const RapportPositions &rapport)
{
    ecrire({Colonnes::position(), Colonnes::moteur(), Colonnes::motCle(), Colonnes::page(), Colonnes::titre()});
    FiltrePositions filtre;
    filtre.avecVides = true;
    for (const LignePosition &l : RemplirTableauPositions(rapport, *rapport.positions(base), filtre))
        ecrire({rang({l.position, {}, l.echec}, {}), l.moteur, l.motCle, l.position ? l.page : l.site, l.titre});
}

void sites(const TGAPPerformanceGlobal &performance)
{
    const int colonnes = performance.actuel().aDesValeursAna() ? 5 : 2;
    ecrire({Analytics::site(), Analytics::scoreVisibilite(), Analytics::visitesSite(), Analytics::conversions(),
            Analytics::chiffreAffairesSite()},
           colonnes);
    for (const LignePerfSite &l : performance.tableau())
        ecrire({URLSansProtocole(l.url), chiffre(l.score), chiffre(l.visites), chiffre(l.conversions),
                chiffre(l.chiffreAffaires)},
               colonnes);
}

void motsClesOuPages(const QString &entete, const auto &performance)
{
    const int colonnes = performance.actuel().aDesValeursAna() ? 6 : 2;
    ecrire({entete, Analytics::scoreVisibilite(), Analytics::potentiel(), Analytics::visites(),
            Analytics::tauxConversion(), Analytics::chiffreAffaires()},
           colonnes);
    for (const LignePerformance &l : performance.tableau())
        ecrire({l.nom, chiffre(l.score), l.texteNote(), chiffre(l.visites), chiffre(l.tauxConversion, " %"),
                chiffre(l.chiffreAffaires)},
               colonnes);
}

void motCle(SourceRequetes &base, const TGAPPerformanceMC &performance, int id)
{
    const DetailMotCle detail = performance.detailMotCle(base, id);
    const int colonnes = detail.avecAnalytics ? 5 : 2;
    const QString rien = performance.compare() ? "-" : "";
    ecrire({Analytics::moteur(), Analytics::position(), Analytics::visites(), Analytics::tauxConversion(),
            Analytics::chiffreAffaires()},
           colonnes);
    for (const DetailMotCle::Ligne &l : detail.lignes)
        ecrire({l.moteur, rang(l.position, rien), chiffre(l.visites, {}, rien), chiffre(l.tauxConversion, " %", rien),
                chiffre(l.chiffreAffaires, {}, rien)},
               colonnes);
}

void page(SourceRequetes &base, const TGAPPerformanceSite &performance, const QString &chemin)
{
    const DetailPage detail = performance.detailPage(base, chemin);
    const int colonnes = detail.avecAnalytics ? 5 : 4;
    const QString rien = performance.compare() ? "-" : "";
    ecrire({Analytics::moteur(), Analytics::motCle(), Analytics::position(), Analytics::score(), Analytics::visites()},
           colonnes);
    for (const DetailPage::Ligne &l : detail.lignes)
        ecrire({l.moteur, l.motCle, rang(l.position, rien), chiffre(l.score, {}, rien), chiffre(l.visites, {}, rien)},
               colonnes);
}

int lireNombre(const QString &texte)
{
    bool lu = false;
    const int nombre = texte.toInt(&lu);
    if (!lu)
        throw Erreur(Usage);
    return nombre;
}

RapportPositions::Ptr charger(SourceRequetes &base, int projet, int rapport)
{
    TZeltoQuery profil =
        base.Open(SQL_communs::profil_du_rapport, Valeurs().entier("IDP", projet).entier("IDR", rapport));
    if (!profil.suivante())
        throw Erreur(TextesErreurs::rapportDisparu());
    const IdsRapport ids{projet, int(profil.entier("idprofil")), rapport};
    ActualiserCacheScores(base, {ids.projet, ids.profil});
    return RapportPositions::charger(base, ids, true, {});
}

void lire(const QStringList &arguments)
{
    const int semaines = lireNombre(arguments.value(4, "1"));
    if (arguments.size() < 4 || arguments.size() > 5 || semaines < 1)
        throw Erreur(Usage);
    const QString table = arguments[3], parametre = table.section('=', 1);
    const auto connexions = ouvrirBase();
    SourceRequetes &base = *connexions;
    const RapportPositions::Ptr charge = charger(base, lireNombre(arguments[1]), lireNombre(arguments[2]));
    const RapportPositions &rapport = *charge;
    const ChoixPerformance choix{rapport.dataset.urls.value(0).id, semaines, rapport.comparables.idPrecedent()};

    if (table == "meilleures")
        meilleures(base, rapport);
    else if (table == "nombres")
        nombres(base, rapport);
    else if (table == "analyser")
        analyser(base, rapport);
    else if (table == "sites")
        sites({base, rapport, semaines});
    else if (table == "mots-cles")
        motsClesOuPages(Analytics::motCle(), TGAPPerformanceMC(base, rapport, choix));
    else if (table == "pages")
        motsClesOuPages(Analytics::page(), TGAPPerformanceSite(base, rapport, choix));
    else if (table.startsWith("mot-cle="))
        motCle(base, {base, rapport, choix}, lireNombre(parametre));
    else if (table.startsWith("page="))
        page(base, {base, rapport, choix}, parametre);
    else
        throw Erreur(Usage);
}
} // namespace

int main(int argc, char **argv)
{
    const QCoreApplication application(argc, argv);
    try {
        lire(application.arguments());
    } catch (const ErreurSQL &erreur) {
        std::fprintf(stderr, "%s : %s\n", erreur.what(), qPrintable(erreur.detail));
        return 1;
    } catch (const Erreur &erreur) {
        std::fprintf(stderr, "%s\n", erreur.what());
        return 1;
    }
}
