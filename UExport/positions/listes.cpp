#include "UExport/positions/blocs.h"

#include "resources/texts/VariableText.h"
#include "results/positions/TGestionnaireTraficEstime.h"

using VariableText::Colonnes, VariableText::DescriptionsBlocs, VariableText::Graphiques, VariableText::TitresBlocs;

namespace BlocsPositions {
namespace {

enum class Trafic { Aucun, Volumes, Analytics };

// Which columns the list of positions has.
struct Forme
{
    bool comparee, tousSites;
    Trafic trafic;
};

Colonne colonneChiffre(const QString &titre, const QString &court, int numero, const QString &tri = {},
                       int largeurPDF = 145)
{
    return colonneCentree(titre, tri, largeurPDF).abregee(court).numerotee(numero);
}

QList<Colonne> colonnesListe(const Forme &forme)
{
    QList<Colonne> colonnes{
        colonneChiffre(Graphiques::colonnePosition(), Graphiques::positionCourt(), 1, "qxtb_data-Pos", 160)};
    if (forme.comparee)
        colonnes << colonneChiffre(Graphiques::colonnePrecedente(), Graphiques::precedenteCourt(), 2, "qxtb_data-Pos")
                 << colonneChiffre(Graphiques::colonneVariation(), Graphiques::variationCourt(), 3,
                                   "qxtb_data-Variation qxtb_trieDesc", 180);
    if (forme.tousSites)
        colonnes << Colonne{.titre = Graphiques::colonneSite(), .classes = "tCol4"};
    colonnes << Colonne{.titre = Graphiques::colonneMoteur(), .classes = "tCol5"}
             << Colonne{.titre = Graphiques::colonneMotCle(), .classes = "tCol6"};
    if (forme.comparee)
        colonnes << colonneChiffre(Graphiques::colonneMeilleure(), Graphiques::meilleureCourt(), 7,
                                   "qxtb_data-Meilleur", 165);
    if (forme.trafic == Trafic::Volumes)
        colonnes << colonneChiffre(Graphiques::colonneRecherches(), Graphiques::recherchesCourt(), 8)
                 << colonneChiffre(Graphiques::colonneTraficEstime(), Graphiques::traficEstimeCourt(), 9);
    if (forme.trafic == Trafic::Analytics)
        colonnes << colonneChiffre(Graphiques::colonneVisites(), {}, 8)
                 << colonneChiffre(Graphiques::colonneConversions(), Graphiques::conversionsCourt(), 9)
                 << colonneChiffre(Graphiques::colonneChiffreAffaires(), Graphiques::chiffreAffairesCourt(), 10);
    return colonnes;
}

CelluleBloc celluleMeilleure(const TUneEvoPos &l, bool pdf)
{
    CelluleBloc cellule(Fragment::rang(l.meilleur));
    if (l.dateMeilleur.isValid()) {
        if (pdf)
            cellule.fragments << Fragment::sautDeLigne();
        cellule.fragments << Fragment::remarque(DateCourteExport(l.dateMeilleur));
    }
    return cellule;
}

QList<CelluleBloc> cellulesListe(const Contexte &c, const Forme &forme, const TUneEvoPos &l,
                                 const std::optional<TGAPUneValeur> &mesures)
{
    const RangCompare rang = l.rang();
    QList<CelluleBloc> cellules{celluleRang(rang)};
    if (forme.comparee)
        cellules << (rang.avant ? Fragment::rang(*rang.avant) : Fragment(Graphiques::incident()))
                 << CelluleBloc(variationRang(rang))
                        .avecClasses(rang.variation() ? ClasseImageEvo(l.posact, l.posprec) : QString());
    if (forme.tousSites)
        cellules << Fragment::lien(l.url);
    cellules << l.moteur << l.motCle;
    if (forme.comparee)
        cellules << celluleMeilleure(l, c.pdf);

    if (forme.trafic == Trafic::Volumes) {
        const int volume = c.rapport().volume(l.idmc);
        cellules << TGestionnaireTraficEstime::TraficPotentielTexte(l.idor, volume)
                 << (rang.inconnu ? "-" : TGestionnaireTraficEstime::TraficEstimeTexte(l.idor, volume, l.posact));
    } else if (forme.trafic == Trafic::Analytics && mesures) {
        cellules << Fragment::entier(mesures->nbVisites) << Fragment::entier(mesures->nbObjectifs)
                 << Fragment::reel(arrondir(mesures->chiffreAffaires, 2));
    } else if (forme.trafic == Trafic::Analytics) {
        cellules << QList<CelluleBloc>(3, c.pdf ? "" : "-");
    }
    return cellules;
}

QString texteListe(const Contexte &c, const Forme &forme, const TGAPInfoAnalytics &analytics)
{
    const QList<TUnRapportEvoPos> &precedents = c.rapport().comparables.rapports;
    const QString comparer =
        precedents.size() < 2
            ? QString()
            : remplir(DescriptionsBlocs::compareesAu(), {{"dateprecedent", DateCourteExport(precedents.first().date)}});
    const QString trafic = forme.trafic == Trafic::Analytics ? avecPeriode(DescriptionsBlocs::sourceDuTrafic(),
                                                                           analytics.dateDebut, analytics.dateFin)
                                                             : QString();
    return remplir(forme.tousSites ? DescriptionsBlocs::listeDesSites() : DescriptionsBlocs::listeDuSite(),
                   {{"site", c.source.principal().url},
                    {"date", c.source.date()},
                    {"comparer", comparer},
                    {"profondeur", c.rapport().dataset.profondeur},
                    {"regroupement", trafic}});
}

} // namespace

Description listePositions(const Contexte &c, bool tousSites)
{
    const RapportPositions &rapport = c.rapport();
    TEvoPos evolution = rapport.comparables;
    evolution.Charger(c.base, rapport.dataset, evolution.rapports.first().id, false);
    Forme forme{!evolution.sansPrecedent(), tousSites, Trafic::Volumes};
    TGAPInfoAnalytics analytics;
    if (!rapport.avecVolumes()) {
        analytics = TGAPInfoAnalytics(c.base, rapport.ids.projet, evolution.semainesDepuisPrecedent(), evolution);
        const bool mesure = tousSites ? analytics.aDesValeurs : analytics.aDesDonnees(c.source.principal().id);
        forme.trafic = mesure ? Trafic::Analytics : Trafic::Aucun;
    }

    Tableau tableau{.classe = "tListPos",
                    .prefixeId = "POSstd_",
                    .triable = true,
                    .colonnes = colonnesListe(forme),
                    .parCle = !c.pdf};
    const QString propre = "tRowOwner", autre = "tRowNotOwner";
    for (int i = 0; i < evolution.lignes.size() && !(c.pdf && tableau.lignes.size() == MaxLignesPDF); ++i) {
        const TUneEvoPos &l = evolution.lignes[i];
        if ((l.posact == 0 && l.posprec == 0) || !c.source.montre(l.idurl, tousSites))
            continue;
        Ligne &ligne = tableau.ajouter(cellulesListe(c, forme, l, analytics.valeurs.value(i)));
        ligne.cle = l.rang().inconnu ? 0 : l.posact;
        if (c.pdf)
            ligne.parite = tableau.lignes.size() % 2 ? Ligne::Impaire : Ligne::Paire;
        else
            ligne.classes = l.propr ? propre : autre;
    }
    return Description()
        .titre(TitresBlocs::listePositions())
        .texte(texteListe(c, forme, analytics))
        .tableau(std::move(tableau));
}

Description analyseDetaillee(const Contexte &c, bool tousSites, std::optional<FiltrePositions::Rang> rang, bool vides)
{
    Tableau tableau{.classe = "tNbAnalysis", .prefixeId = "POSana_", .triable = true};
    tableau.colonnes = {colonneChiffre(Colonnes::position(), Colonnes::positionCourt(), 1, "qxtb_data-Pos", 150),
                        {.titre = Colonnes::moteur()},
                        {.titre = Colonnes::motCle()}};
    if (tousSites)
        tableau.colonnes << Colonne{.titre = Colonnes::site()};
    // The widths belong to the fifth and sixth column, whichever these are.
    tableau.colonnes << Colonne{.titre = Colonnes::pagePositionnee(), .largeurPDF = tousSites ? 350 : 1}
                     << Colonne{.titre = Colonnes::titreDeLaPage(), .largeurPDF = 350};

    const FiltrePositions filtre{0, tousSites ? 0 : c.source.principal().id, 0, rang, vides};
    const PositionsTrouvees::Ptr trouvees = c.rapport().positions(c.base);
    const QList<LignePosition> lignes = RemplirTableauPositions(c.rapport(), *trouvees, filtre);
    for (const LignePosition &l : lignes.mid(0, c.pdf ? MaxLignesPDF : -1)) {
        const bool inconnu = l.position == 0 && trouvees->echecs.contient(l.idor, l.idmc);
        QList<CelluleBloc> cellules{celluleRang({l.position, {}, inconnu}), l.moteur, l.motCle};
        if (tousSites)
            cellules << (l.position ? Fragment::lien(l.site) : Fragment(VariableText::Libelles::pasDeResultat()));
        cellules << (l.position ? Fragment::lien(l.page) : Fragment(l.site)) << l.titre;
        tableau.ajouter(std::move(cellules));
    }
    return Description()
        .titre(TitresBlocs::analyseDetaillee())
        .texte(remplir(DescriptionsBlocs::analyseDetaillee(), {{"date", c.source.date()}}))
        .tableau(std::move(tableau));
}

} // namespace BlocsPositions
