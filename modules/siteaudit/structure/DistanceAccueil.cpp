#include "modules/siteaudit/structure/DistanceAccueil.h"

#include "controls/GroupeRadio.h"
#include "displaykit/TGraphiqueEcran.h"
#include "displaykit/tables/TGestionnaireTableau.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/siteaudit/lists/popups.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/VariableTextAnas.h"
#include "resources/texts/screens/TextesSite.h"
#include "results/site/graphiques.h"

using VariableTextAnas::Distance;

namespace {
constexpr int ColonneTous = NbDistances + 1;

QColor eclaircir(const QColor &couleur)
{
    const auto plusClair = [](int partie) { return partie + 16 >= 240 ? 255 : partie + 16; };
    return {plusClair(couleur.red()), plusClair(couleur.green()), plusClair(couleur.blue())};
}
} // namespace

DistanceAccueil::DistanceAccueil(EcranDe<RapportSite> &ecran, const LecturePartagee<TInfoDPAGroupes> &lecture)
    : PartieSite(ecran, "DistanceAccueil"), m_lecture(lecture), adv_DistancePA(new Grille),
      m_tableau(ajouterTableau(adv_DistancePA, TableauSimple, false)), Chart_DistancePA(new TGraphiqueEcran)
{
    for (int colonne = 1; colonne <= ColonneTous; ++colonne)
        m_tableau->AjouterColonneValeurNulle(colonne);
    adv_DistancePA->setCellule([this](int colonne, int ligne) { return cellule(colonne, ligne); });
    connect(adv_DistancePA, &Grille::clic, this, [this](int colonne, int ligne) { ouvrir({ligne - 1, colonne - 1}); });
    connect(adv_DistancePA, &Grille::survol, this, [this](const QPoint &point) {
        const PositionCellule sous = adv_DistancePA->celluleA(point);
        apparier({sous.ligne - 1, sous.colonne - 1}, Barre);
    });
    connect(adv_DistancePA, &Grille::sortie, this, [this] { apparier({}, Barre); });

    PreparerGraphBarres(Chart_DistancePA->modifier());
    connect(Chart_DistancePA, &TGraphiqueEcran::OnClickSeries, this, [this](int serie, int point) {
        ouvrir({serie, point});
    });
    connect(Chart_DistancePA, &TGraphiqueEcran::OnSurvol, this, [this](int serie, int point) {
        apparier({serie, point}, Case);
    });
    connect(&m_battement, &QTimer::timeout, this, [this] { allumer(!m_allume); });

    ajouterContenu()->ajouterVueGraphTableau(new QWidget, ecran.creerBandeau(TextesSite::bandeauDistance()),
                                             Chart_DistancePA, bandeCopie(Chart_DistancePA), nullptr, adv_DistancePA,
                                             bandeCopie(adv_DistancePA));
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

    m_tableau->DebutRemplissage();
    adv_DistancePA->setTaille(ColonneTous + 1, int(m_lignes.size()) + 1);
    m_tableau->SetTypeTableau(parGroupe() ? TableauPremiereFixe : TableauSimple);
    adv_DistancePA->masquerColonne(0, !parGroupe());
    m_tableau->ViderColonnesReparties();
    for (int colonne = 1; !parGroupe() && colonne <= ColonneTous; ++colonne)
        m_tableau->AjouterColonneRepartie(colonne);

    QStringList titres{m_distances.groupes.isEmpty() ? QString() : Distance::groupes()};
    for (int distance = 0; distance < NbDistances; ++distance)
        titres << libelleDistance(distance);
    adv_DistancePA->setLigne(0, titres << Distance::tous());
    for (int ligne = 0; ligne < m_lignes.size(); ++ligne) {
        QStringList textes{m_lignes[ligne].nom};
        for (int distance = 0; distance < NbDistances; ++distance)
            textes << QString::number(m_lignes[ligne].part(distance)) + Distance::pourCent();
        adv_DistancePA->setLigne(ligne + 1, textes << "100" + Distance::pourCent());
    }
    m_tableau->FinRemplissage();
}

Cellule DistanceAccueil::cellule(int colonne, int ligne) const
{
    const QString texte = adv_DistancePA->texte(colonne, ligne);
    if (colonne > 0) {
        const bool clignote = m_clignotant == Case && m_allume && m_paire == Paire{ligne - 1, colonne - 1};
        return CustomCellDraw(texte, CelluleNombre, clignote ? "R" : "");
    }
    if (ligne == m_lignes.size())
        return CustomCellDraw(texte, CelluleTexte, "G");
    return CustomCellDraw(texte, ligne == 0 ? CelluleTexte : CelluleSerie);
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
        return adv_DistancePA->repeindreLigne(m_paire->serie + 1);
    TSerie &serie = Chart_DistancePA->modifier().series[m_paire->serie];
    serie.points[m_paire->distance].couleur = allume ? eclaircir(serie.couleur) : QColor();
}
