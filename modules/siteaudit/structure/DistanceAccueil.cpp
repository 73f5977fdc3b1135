#include "modules/siteaudit/structure/DistanceAccueil.h"

#include "controls/GroupeRadio.h"
#include "displaykit/TGraphiqueEcran.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/siteaudit/lists/popups.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/VariableTextAnas.h"
#include "resources/texts/screens/TextesSite.h"
#include "results/site/graphiques.h"

using VariableTextAnas::Distance;

static QColor eclaircir(const QColor &couleur)
{
    const auto plusClair = [](int partie) { return partie + 16 >= 240 ? 255 : partie + 16; };
    return {plusClair(couleur.red()), plusClair(couleur.green()), plusClair(couleur.blue())};
}

DistanceAccueil::DistanceAccueil(EcranDe<RapportSite> &ecran, const LecturePartagee<TInfoDPAGroupes> &lecture)
    : PartieSite(ecran, "DistanceAccueil"), m_lecture(lecture), adv_DistancePA(&ecran.zone(), TableauSimple, false),
      Chart_DistancePA(new TGraphiqueEcran)
{
    Grille *grille = adv_DistancePA.grille;
    connect(grille, &Grille::survol, this, [this, grille](const QPoint &point) {
        const PositionCellule sous = grille->celluleA(point);
        apparier(sous.colonne < 0
                     ? Paire()
                     : Paire{adv_DistancePA.ligne(sous.ligne), adv_DistancePA.colonnes()[sous.colonne].cle},
                 Barre);
    });
    connect(grille, &Grille::sortie, this, [this] { apparier({}, Barre); });

    PreparerGraphBarres(Chart_DistancePA->modifier());
    connect(Chart_DistancePA, &TGraphiqueEcran::OnClickSeries, this, [this](int serie, int point) {
        ouvrir({serie, point});
    });
    connect(Chart_DistancePA, &TGraphiqueEcran::OnSurvol, this, [this](int serie, int point) {
        apparier({serie, point}, Case);
    });
    connect(&m_battement, &QTimer::timeout, this, [this] { allumer(!m_allume); });

    ajouterContenu()->ajouterVueGraphTableau({.bandeau = ecran.creerBandeau(TextesSite::bandeauDistance()),
                                              .grille = grille,
                                              .bandeTableau = bandeCopie(grille),
                                              .graphique = Chart_DistancePA,
                                              .bandeGraphique = bandeCopie(Chart_DistancePA)});
    rbg_DPAAfficher = filtres().ajouterChoix(TextesSite::typeAnalyse(), {Distance::tous(), TextesSite::parGroupe()},
                                             [this] { AfficherDistance(); });
    filtres().ajouterLienGroupes(filtres().de(rbg_DPAAfficher), GROUPES_PAGES);
}

PartieSite::Calcul DistanceAccueil::calcul()
{
    return [this, lecture = m_lecture](SourceRequetes &base, const Ptr &rapport) -> Affichage {
        return [this, distances = lecture(base, rapport)] {
            m_distances = distances;
            AfficherDistance();
        };
    };
}

bool DistanceAccueil::parGroupe() const
{
    return rbg_DPAAfficher->ItemIndex() == 1;
}

void DistanceAccueil::AfficherDistance()
{
    apparier({}, Case);
    RemplirGraphDistance(Chart_DistancePA->modifier(), m_distances, !parGroupe());
    m_lignes = parGroupe() ? m_distances.groupesHorsAccueil() : QList<TInfoDPAUnGroupe>();
    m_lignes << m_distances.site;
    m_lignes.last().nom = Distance::toutLeSite();

    const auto nom = [lignes = m_lignes](int i) {
        return i == lignes.size() - 1 ? CustomCellDraw(lignes[i].nom, CelluleTexte, "G")
                                      : CustomCellDraw(lignes[i].nom, CelluleSerie);
    };
    QList<ColonneTableau> colonnes{{.titre = m_distances.groupes.isEmpty() ? QString() : Distance::groupes(),
                                    .cellule = nom,
                                    .visible = parGroupe(),
                                    .largeur = ColonneTableau::ResteEntier}};
    for (int distance = 0; distance <= NbDistances; ++distance)
        colonnes << colonne(distance);
    adv_DistancePA.gestionnaire->SetTypeTableau(parGroupe() ? TableauPremiereFixe : TableauSimple);
    adv_DistancePA.remplir(colonnes, m_lignes.size());
}

// Behind the distances stands a column for all of them.
ColonneTableau DistanceAccueil::colonne(int distance)
{
    const bool toutes = distance == NbDistances;
    const auto cellule = [=, this, lignes = m_lignes](int i) {
        const bool clignote = m_clignotant == Case && m_allume && m_paire == Paire{i, distance};
        return CustomCellDraw(QString::number(toutes ? 100 : lignes[i].part(distance)) + Distance::pourCent(),
                              CelluleNombre, clignote ? "R" : "");
    };
    return {.titre = toutes ? Distance::tous() : libelleDistance(distance),
            .cellule = cellule,
            .largeur = parGroupe() ? ColonneTableau::Contenu : ColonneTableau::Partagee,
            .cede = parGroupe(),
            .alignement = AlignerDroite,
            .cle = distance,
            .clic =
                [=, this](int i) {
                    ouvrir(Paire{i, distance});
                },
            .signe = ColonneTableau::Loupe};
}

void DistanceAccueil::ouvrir(Paire paire)
{
    if (paire.serie < 0 || paire.distance < 0)
        return;
    const TInfoDPAUnGroupe &groupe = m_lignes.at(paire.serie);
    if (paire.distance == NbDistances)
        ouvrirListePages(ecran(), {.idGroupe = groupe.idGroupe});
    else if (groupe.parDistance[paire.distance] > 0)
        ouvrirListePages(ecran(), {.idGroupe = groupe.idGroupe, .distance = paire.distance});
}

// --- Blinking

void DistanceAccueil::apparier(Paire paire, Clignotant clignotant)
{
    if (m_paire == paire && m_clignotant == clignotant)
        return;
    allumer(false);
    m_battement.stop();
    m_paire.reset();
    if (paire.serie < 0 || paire.serie >= Chart_DistancePA->graphique().series.size() || paire.distance < 0 ||
        paire.distance >= NbDistances)
        return;
    m_paire = paire;
    m_clignotant = clignotant;
    allumer(true);
    m_battement.start(clignotant == Case ? 400 : 200);
}

void DistanceAccueil::allumer(bool allume)
{
    if (!m_paire)
        return;
    m_allume = allume;
    if (m_clignotant == Case)
        return adv_DistancePA.grille->repeindreLigne(m_paire->serie + 1);
    TSerie &serie = Chart_DistancePA->modifier().series[m_paire->serie];
    serie.points[m_paire->distance].couleur = allume ? eclaircir(serie.couleur) : QColor();
}
