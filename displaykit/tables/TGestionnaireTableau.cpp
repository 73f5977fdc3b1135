#include "displaykit/tables/TGestionnaireTableau.h"

#include "displaykit/tables/ColonneTableau.h"
#include "displaykit/tables/DecorCellule.h"
#include "displaykit/tables/GenresCellule.h"
#include "displaykit/tables/GenresEvolution.h"
#include "displaykit/tables/PeintreSimple.h"

#include "controls/TUneVue.h"
#include "controls/TZeltoHint.h"

#include <QKeyEvent>
#include <QPainter>

namespace {

struct TypeTableau
{
    int hauteurEntete, hauteurLigne;
    bool entete, premiereColonneFixe;
};

TypeTableau reglagesType(int type)
{
    switch (type) {
    case TableauSimple:
    case TableauBalises:
        return {24, 29, true, false};
    case TableauPremiereFixe:
        return {24, 29, true, true};
    case TableauProjets:
        return {45, 33, true, false};
    case TableauLignesHautes:
    case TableauColonnesEgales:
        return {24, 45, true, false};
    case TableauLignesBasses:
        return {24, 24, true, false};
    default:
        return {24, 29, false, false};
    }
}

// Cells whose extra text names a module rather than styles.
bool codesSontUnModule(const Cellule &c)
{
    return c.maniere == Cellule::Simple &&
           (c.genre == CelluleProgression || c.genre == CellulePourcentage || c.genre == CellulePourcentageSansSigne);
}

} // namespace

TGestionnaireTableau::TGestionnaireTableau(TGestionnairePositionnementZoneGenerique *zone, Grille *grille,
                                           int typeTableau, bool triable, QObject *parent)
    : QObject(parent), m_survol(
                           m_etat, [this](int colonne, int ligne) { return zonesCellule(colonne, ligne); },
                           [this](const QString &valeur) { SetValeurSurlignee(valeur, true); }),
      m_zone(zone)
{
    m_etat.grille = grille;
    m_etat.triable = triable;
    if (zone)
        zone->suivre(this);
    if (!grille)
        return;
    SetTypeTableau(typeTableau);
    grille->setPeintre(this);
    connect(grille, &Grille::survol, this, [this](const QPoint &p) { GridMouseMove(p.x(), p.y()); });
    connect(grille, &Grille::touche, this, [this](QKeyEvent *touche) {
        if (m_bulle)
            m_bulle->Masquer();
        if (touche->key() != Qt::Key_F1)
            return;
        // As if the mouse were on the help icon.
        const int colonne = m_etat.colonneSurvolee, ligne = m_etat.ligneSurvolee;
        const QRect cellule = m_etat.grille->rectangleCellule(colonne, ligne);
        GridMouseMove(cellule.right() + 8 - m_etat.retraitAide(colonne, ligne), cellule.center().y());
    });
    connect(grille, &Grille::sortie, this, [this] { GridMouseLeave(); });
    connect(grille, &Grille::clic, this, [this](int, int ligne) { m_groupes.cliquer(ligne); });
    connect(grille, &Grille::disposee, this, &TGestionnaireTableau::placerRecherche);
    connect(grille, &Grille::redimensionnement, this, [this] {
        m_largeurs.suivreLargeur();
        m_groupes.ajuster();
    });
    connect(grille, &Grille::defilement, this, [this] {
        m_groupes.ajuster();
        placerRecherche();
    });
    connect(&m_recherche, &RechercheTableau::filtree, this, [this] {
        m_groupes.ajuster();
        placerZone();
    });
}

TGestionnaireTableau::~TGestionnaireTableau()
{
    if (m_etat.grille)
        m_etat.grille->setPeintre(nullptr);
}

void TGestionnaireTableau::SetTypeTableau(int typeTableau)
{
    m_etat.type = typeTableau;
    Grille *grille = m_etat.grille;
    if (!grille)
        return;
    const TypeTableau reglages = reglagesType(typeTableau);
    grille->setHauteurEntete(reglages.hauteurEntete);
    grille->setHauteurDefaut(reglages.hauteurLigne);
    grille->setLignesFixes(reglages.entete ? 1 : 0);
    grille->setColonnesFixes(reglages.premiereColonneFixe ? 1 : 0);
    grille->setBalises(typeTableau == TableauBalises || typeTableau == TableauBalisesSansEntete);
    grille->setTriable(m_etat.triable);
    grille->setSelectionVisible(false);
    grille->setCellulesAuClavier(true);
}

// --- Filling

void TGestionnaireTableau::Remplir(const QStringList &titres, qsizetype lignes,
                                   const std::function<QStringList(int)> &textes)
{
    Grille *grille = m_etat.grille;
    if (!grille)
        return;
    DebutRemplissage();
    grille->vider();
    grille->setTaille(int(titres.size()), int(lignes) + 1);
    grille->setLigne(0, titres);
    for (int ligne = 0; ligne < lignes; ++ligne)
        grille->setLigne(ligne + 1, textes(ligne));
    grille->setVisible(lignes > 0);
    FinRemplissage();
}

void TGestionnaireTableau::DebutRemplissage()
{
    if (!m_etat.grille)
        return;
    m_etat.grille->finirEdition(false);
    m_etat.titresRepetes.clear();
    m_etat.largeursMesurees.clear();
    m_recherche.suspendre();
}

void TGestionnaireTableau::FinRemplissage()
{
    if (!m_etat.grille)
        return;
    m_recherche.reprendre();
    m_etat.grille->appliquerFiltres();
    if (m_etat.triable)
        m_etat.grille->retrier();
    AjusterLargeurColonnes();
}

void TGestionnaireTableau::DecrireColonnes(const QList<ColonneTableau> &colonnes, bool lignesCliquables)
{
    EtatTableau &etat = m_etat;
    etat.messagesAide.clear();
    etat.alignements.clear();
    etat.largeursFixes.clear();
    etat.colonnesReparties.clear();
    etat.colonnesCedantes.clear();
    etat.colonnesValeurNulle.clear();
    etat.valeursNullesAcceptees = false;
    etat.colonnesListe.clear();
    etat.mains.clear();
    etat.colonnesMarquees = lignesCliquables ? PlageColonnes{0, int(colonnes.size()) - 1} : PlageColonnes();
    etat.colonneExtensible = etat.colonneLienTexte = etat.colonneLienBouton = etat.colonneLienIcone = -1;
    etat.extensibleEntiere = false;
    int recherche = -1;
    for (int c = 0; c < colonnes.size(); ++c) {
        const ColonneTableau &colonne = colonnes[c];
        if (!colonne.visible)
            continue;
        if (!colonne.aide.isEmpty() && etat.estEntete(0))
            AjouterMessageAide(c, 0, colonne.aide);
        if (colonne.alignement)
            AjouterAlignement(c, *colonne.alignement);
        if (const int largeur = std::max(colonne.largeur, colonne.largeurMinimale); largeur > 0)
            AjouterColonneLargeurFixe(c, largeur);
        if (colonne.largeur == ColonneTableau::Reste || colonne.largeur == ColonneTableau::ResteEntier)
            etat.colonneExtensible = c;
        if (colonne.largeur == ColonneTableau::Partagee)
            AjouterColonneRepartie(c);
        etat.extensibleEntiere |= colonne.largeur == ColonneTableau::ResteEntier;
        if (colonne.cede)
            etat.colonnesCedantes << c;
        if (colonne.recherche)
            recherche = c;

        if (colonne.clicTitre)
            AjouterMain(c, 0, false, false);
        if (colonne.choisir)
            AjouterColonneListe(c);
        if (colonne.clicTexte)
            etat.colonneLienTexte = c;
        if (colonne.clicBouton && colonne.bouton.isEmpty())
            etat.colonneLienIcone = c;
        else if (colonne.clicBouton)
            SetLienTexte(c, colonne.bouton);
        if (!colonne.clic)
            continue;
        switch (colonne.signe) {
        case ColonneTableau::Main:
            AjouterMain(c, 0, true, true);
            break;
        case ColonneTableau::LoupeToujours:
            AccepterValeurNulle();
            [[fallthrough]];
        case ColonneTableau::Loupe:
            AjouterColonneValeurNulle(c);
            break;
        case ColonneTableau::Fond:
            etat.colonnesMarquees = {c, c};
            break;
        }
    }
    if (recherche != etat.colonneRecherche)
        ActiverRecherche(recherche, recherche < 0 ? 0 : *colonnes[recherche].recherche);
}

void TGestionnaireTableau::MesurerCellule(int colonne, int ligne, const Cellule &cellule)
{
    int &largeur = m_etat.largeursMesurees[colonne];
    largeur = std::max({largeur, 10, dessiner(nullptr, colonne, ligne, QRect(), cellule)});
}

// First the widths, then the heights, and the free width once more since a scroll bar may have come or gone.
void TGestionnaireTableau::AjusterLargeurColonnes()
{
    if (!m_etat.grille)
        return;
    m_largeurs.ajuster();
    placerZone();
    m_largeurs.suivreLargeur();
    m_groupes.ajuster();
    repeindre();
}

void TGestionnaireTableau::placerZone()
{
    if (m_zone)
        m_zone->placer();
    if (VueDetail)
        VueDetail->Placer();
}

void TGestionnaireTableau::repeindre() const
{
    if (m_etat.grille)
        m_etat.grille->repeindre();
}

// --- Widths and alignments

void TGestionnaireTableau::AjusterColonneExtensible()
{
    if (m_etat.grille)
        m_largeurs.suivreLargeur();
}

void TGestionnaireTableau::AjouterColonneLargeurFixe(int colonne, int largeur)
{
    if (!m_etat.largeursFixes.contains(colonne))
        m_etat.largeursFixes.insert(colonne, largeur);
}

void TGestionnaireTableau::AjouterAlignement(int colonne, int alignement)
{
    if (!m_etat.alignements.contains(colonne))
        m_etat.alignements.insert(colonne, alignement);
}

// --- Search

void TGestionnaireTableau::ActiverRecherche(int colonne, int placement)
{
    if (!m_etat.grille)
        return;
    m_recherche.activer(colonne, RechercheTableau::Placement(std::clamp(placement, 0, 2)));
    placerRecherche();
}

void TGestionnaireTableau::placerRecherche()
{
    const int colonne = m_etat.colonneRecherche;
    if (colonne < 0 || colonne >= m_etat.grille->nombreColonnes() || m_etat.grille->nombreLignes() == 0)
        return;
    m_recherche.placer(m_mesure.largeur(StyleTexte(), m_etat.grille->cellule(colonne, 0).texte));
}

// --- Help

void TGestionnaireTableau::ViderMessagesAide()
{
    m_etat.messagesAide.clear();
    repeindre();
}

void TGestionnaireTableau::AjouterMessageAide(int colonne, int ligne, const QString &texte)
{
    m_etat.messagesAide.append({colonne, ligne, texte});
    repeindre();
}

void TGestionnaireTableau::AjouterAideColonne(int colonne, const QString &texte)
{
    if (!m_etat.aidesColonne.contains(colonne))
        m_etat.aidesColonne.insert(colonne, texte);
    repeindre();
}

// --- What can be clicked

void TGestionnaireTableau::AjouterMain(int colonne, int ligne, bool colonneEntiere, bool sansEntete)
{
    m_etat.mains.append({colonne, ligne, colonneEntiere, sansEntete});
}

void TGestionnaireTableau::SetColonnesMarquees(int premiere, int derniere)
{
    m_etat.colonnesMarquees = {premiere, derniere};
}

void TGestionnaireTableau::SetLienTexte(int colonne, const QString &titre)
{
    m_etat.colonneLienBouton = colonne;
    m_etat.titreLienBouton = titre;
}

void TGestionnaireTableau::AjouterColonneValeurNulle(int colonne)
{
    m_etat.colonnesValeurNulle << colonne;
}

void TGestionnaireTableau::AccepterValeurNulle()
{
    m_etat.valeursNullesAcceptees = true;
}

void TGestionnaireTableau::ViderColonnesListe(bool pageCommeTri)
{
    m_etat.colonnesListe.clear();
    m_etat.pageCommeTri = pageCommeTri;
}

void TGestionnaireTableau::AjouterColonneListe(int colonne)
{
    m_etat.colonnesListe << colonne;
}

void TGestionnaireTableau::SetPageColonnes(int premiere, int derniere)
{
    m_etat.page = {premiere, derniere};
    repeindre();
}

// --- Groups of rows

void TGestionnaireTableau::SetTitres(std::function<bool(int)> estTitre, int annonces)
{
    m_etat.estTitre = std::move(estTitre);
    m_etat.titresAnnonces = annonces;
}

void TGestionnaireTableau::SetColonneNiveau(int colonne)
{
    SetTitres([this, colonne](int ligne) {
        return colonne < m_etat.grille->nombreColonnes() && m_etat.grille->texte(colonne, ligne) == u'0';
    });
}

// --- Lit rows

void TGestionnaireTableau::ViderLignesMarquees()
{
    m_etat.lignesMarquees.clear();
    repeindre();
}

void TGestionnaireTableau::AjouterLigneMarquee(int ligne)
{
    m_etat.lignesMarquees << ligne;
    repeindre();
}

void TGestionnaireTableau::SetColonneComparee(int colonne, TGestionnaireTableau *lie, bool propager)
{
    m_etat.valeurSurlignee.clear();
    m_etat.colonneComparee = colonne;
    m_lie = lie;
    if (propager && lie)
        lie->SetColonneComparee(colonne, this);
}

void TGestionnaireTableau::SetValeurSurlignee(const QString &valeur, bool propager)
{
    if (propager && m_lie)
        m_lie->SetValeurSurlignee(valeur);
    if (m_etat.valeurSurlignee == valeur)
        return;
    m_etat.valeurSurlignee = valeur;
    repeindre();
}

// --- Mouse

void TGestionnaireTableau::GridMouseMove(int x, int y, QWidget *controle, TZeltoHint *bulle)
{
    if (!m_etat.grille)
        return;
    if (!bulle && !m_bulle)
        m_bulle = new TZeltoHint(this);
    m_survol.deplacer({x, y}, controle ? controle : m_etat.grille->parentWidget(), bulle ? bulle : m_bulle.data());
}

void TGestionnaireTableau::GridMouseLeave(TZeltoHint *bulle)
{
    if (m_etat.grille)
        m_survol.quitter(bulle ? bulle : m_bulle.data());
}

SurvolTableau::Zones TGestionnaireTableau::zonesCellule(int colonne, int ligne)
{
    const Cellule description = m_etat.grille->cellule(colonne, ligne);
    DessinCellule d(m_etat, m_mesure, nullptr, colonne, ligne, m_etat.grille->rectangleCellule(colonne, ligne),
                    description);
    dessiner(d);
    return {d.texteLien, d.bouton, d.boutonSurvol};
}

// --- Drawing

int TGestionnaireTableau::dessinerCellule(QPainter *peintre, int colonne, int ligne, const QRect &zone)
{
    return dessiner(peintre, colonne, ligne, zone, m_etat.grille->cellule(colonne, ligne));
}

int TGestionnaireTableau::dessiner(QPainter *peintre, int colonne, int ligne, const QRect &zone,
                                   const Cellule &description)
{
    DessinCellule d(m_etat, m_mesure, peintre, colonne, ligne, zone, description);
    return dessiner(d);
}

int TGestionnaireTableau::dessiner(DessinCellule &d) const
{
    const Cellule &c = d.description;
    const bool simple = c.maniere == Cellule::Simple;
    if (simple && c.genre == CelluleVide)
        return 0;
    if (simple && c.genre == CelluleReserve && !d.entete())
        dessinerFondSimple(d);
    else
        dessinerFondCellule(d);
    d.alignement = m_etat.alignement(d.colonne, c);
    const int largeur = dessinerContenu(d);
    if (d.toile) {
        const QPixmap image = m_etat.grille->image(d.colonne, d.ligne);
        if (!image.isNull())
            dessinerImageCellule(*d.toile, d.cellule.rect(), image, m_etat.grille->margeImage(d.colonne, d.ligne));
    }
    if (!simple || c.genre != CelluleTitreGroupe)
        d.dessinerBoutonSurvol();
    return largeur;
}

int TGestionnaireTableau::dessinerContenu(DessinCellule &d) const
{
    const Cellule &c = d.description;
    const bool simple = c.maniere == Cellule::Simple;
    if (c.maniere == Cellule::Libre) {
        if (d.toile && c.dessin)
            c.dessin(*d.toile, d.cellule.rect());
        return c.reserve;
    }
    if (d.entete() && !(simple && genreDessineEntete(c.genre))) {
        if (c.maniere == Cellule::Lien)
            d.alignement = AlignerGauche;
        if (codesSontUnModule(c) || !c.codes.contains(u'F'))
            return d.ecrireTitre(c.texte);
        return simple && c.genre == CelluleCoche ? dessinerGenre(d, CelluleCoche) : 0;
    }
    if (!d.entete() && m_etat.aidesColonne.contains(d.colonne))
        return d.dessinerImage(ii_icone_tableauAide, d.zone);
    if (!codesSontUnModule(c))
        d.style.appliquerCodes(c.codes);
    switch (c.maniere) {
    case Cellule::Evolution:
        return dessinerEvolution(d);
    case Cellule::Lien:
        return dessinerLien(d);
    default:
        return dessinerGenre(d, c.genre);
    }
}
