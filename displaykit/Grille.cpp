/*
 * Shows a table in a scroll area and handles its mouse, keys, sorting, dragging and editing.
 * Changes of size only mark the layout as stale and post an event; disposer then places the
 * columns and sets the scroll bars, at that event or earlier if a method needs positions. The
 * vertical bar counts ranks in lignesAffichees, which sorting and hiding alter, and the horizontal
 * one counts pixels. lignesVisibles and rectangle turn both into places on the screen, for
 * painting as well as for finding the cell under the mouse. Clicks end in cliquer, which ticks,
 * folds, sorts or edits.
 */
#include "displaykit/Grille.h"

#include "displaykit/EditeurGrille.h"
#include "displaykit/HtmlGrille.h"
#include "displaykit/PeintreSimple.h"

#include <QApplication>
#include <QDrag>
#include <QDropEvent>
#include <QMetaMethod>
#include <QMimeData>
#include <QPainter>
#include <QScrollBar>

#include <algorithm>

namespace {

// In pixels, across and down added together: 6 across and 4 down start a drag.
constexpr int distanceGlisser = 10;

// Registered once for the program, so all grids share the number; each one handles only the events
// posted to itself.
const QEvent::Type evenementDisposition = QEvent::Type(QEvent::registerEventType());

} // namespace

Grille::Grille(QWidget *parent)
    : QAbstractScrollArea(parent), m_peintreSimple(std::make_unique<PeintreSimple>(*this)),
      m_peintre(m_peintreSimple.get()), m_couleurEntete(0xd6, 0xd6, 0xd6),
      m_editeur(std::make_unique<EditeurGrille>(*this))
{
    setFrameShape(NoFrame);
    setFocusPolicy(Qt::StrongFocus);
    // Without tracking, moves would arrive only while a button is held, and survol would stay
    // silent on plain hovering.
    viewport()->setMouseTracking(true);
    viewport()->setBackgroundRole(QPalette::Base);
    QPalette couleurs = palette();
    couleurs.setColor(QPalette::Base, Qt::white);
    setPalette(couleurs);
    QFont police(QStringLiteral("Arial"));
    police.setPixelSize(11);
    setFont(police);
    // One row, as the vertical bar counts rows; the 20 of the horizontal bar are pixels.
    verticalScrollBar()->setSingleStep(1);
    horizontalScrollBar()->setSingleStep(20);
}

Grille::~Grille()
{
    // The current painter may come from outside and is not owned, so it is told that the grid is
    // going. It must therefore still exist here, or have been replaced through setPeintre before.
    m_peintre->grilleDetruite();
}

// --- Cells

void Grille::setCellule(std::function<Cellule(int, int)> description)
{
    m_description = std::move(description);
    repeindre();
}

Cellule Grille::cellule(int colonne, int ligne) const
{
    return m_description ? m_description(colonne, ligne) : CustomCellDraw(texte(colonne, ligne), 1);
}

void Grille::setBalises(bool lues)
{
    m_balises = lues;
    repeindre();
}

void Grille::setPeintre(PeintreGrille *peintre)
{
    // Null brings back the built-in painter, so m_peintre is never null.
    m_peintre = peintre ? peintre : m_peintreSimple.get();
    repeindre();
}

void Grille::setCouleurEntete(const QColor &couleur)
{
    m_couleurEntete = couleur;
    repeindre();
}

void Grille::setSelectionVisible(bool visible)
{
    m_selectionVisible = visible;
    repeindre();
}

// --- Sizes

int Grille::largeurColonne(int colonne) const
{
    return colonneMasquee(colonne) || size_t(colonne) >= m_largeurs.size() ? 0 : m_largeurs[size_t(colonne)];
}

void Grille::setLargeurColonne(int colonne, int largeur)
{
    if (colonne < 0 || colonne >= nombreColonnes())
        return;
    // Columns without a width so far get 64; existing widths stay.
    m_largeurs.resize(size_t(nombreColonnes()), 64);
    if (m_largeurs[size_t(colonne)] == largeur)
        return;
    m_largeurs[size_t(colonne)] = std::max(largeur, 0);
    redisposer();
}

int Grille::largeurColonnes(int premiere, int derniere) const
{
    int somme = 0;
    // The range is cut to the existing columns, so callers may pass any bounds; hidden columns add
    // 0.
    for (int c = std::max(premiere, 0); c <= std::min(derniere, nombreColonnes() - 1); ++c)
        somme += largeurColonne(c);
    return somme;
}

// Measures with the painter itself: without a QPainter dessinerCellule draws nothing of use here
// and only its returned width counts. Cells that belong to a merge are left out, since their text
// may spread over several columns.
int Grille::largeurContenu(int colonne) const
{
    int largeur = 0;
    const auto mesurer = [&](int ligne) {
        if (fusion(colonne, ligne) == 1 && origineFusion(colonne, ligne) == colonne)
            largeur = std::max(largeur, m_peintre->dessinerCellule(nullptr, colonne, ligne, QRect()));
    };
    for (int l = 0; l < nombreLignes(); ++l)
        if (!ligneMasquee(l))
            mesurer(l);
    return largeur;
}

void Grille::ajusterColonnes(int espace)
{
    for (int c = 0; c < nombreColonnes(); ++c)
        if (!colonneMasquee(c))
            setLargeurColonne(c, largeurContenu(c) + espace);
}

void Grille::setHauteurEntete(int hauteur)
{
    m_hauteurEntete = hauteur;
    redisposer();
}

void Grille::setHauteurDefaut(int hauteur)
{
    // With a height of 0 the rows would never fill the view, and lignesVisibles would list them
    // all.
    m_hauteurDefaut = std::max(hauteur, 1);
    redisposer();
}

// A height set for the row itself wins, even for a fixed row. Otherwise row 0 takes the header's
// height if there are fixed rows, and any other row the default.
int Grille::hauteurLigne(int ligne) const
{
    if (!m_hauteurs.isEmpty()) {
        const auto propre = m_hauteurs.constFind(ligne);
        if (propre != m_hauteurs.constEnd())
            return *propre;
    }
    return ligne == 0 && lignesFixes() > 0 ? m_hauteurEntete : m_hauteurDefaut;
}

void Grille::setHauteurLigne(int ligne, int hauteur)
{
    // A negative height removes the row's own one and so returns to the default; 0 is kept as a
    // real height.
    if (hauteur < 0)
        m_hauteurs.remove(ligne);
    else
        m_hauteurs.insert(ligne, hauteur);
    redisposer();
}

// Gives each row below the fixed ones a height of its own, never under the default. From then on
// m_hauteurs is filled, and hauteurTotale has to add up row by row.
void Grille::ajusterLignes(int marge)
{
    for (int l = lignesFixes(); l < nombreLignes(); ++l) {
        int hauteur = 0;
        for (int c = 0; c < nombreColonnes(); ++c)
            if (!colonneMasquee(c))
                hauteur = std::max(hauteur, PeintreSimple::hauteurTexte(*this, c, l));
        setHauteurLigne(l, std::max(hauteur + marge, m_hauteurDefaut));
    }
}

int Grille::hauteurFixe() const
{
    int hauteur = 0;
    for (int l = 0; l < lignesFixes(); ++l)
        hauteur += ligneMasquee(l) ? 0 : hauteurLigne(l);
    return hauteur;
}

int Grille::hauteurPied() const
{
    const int pied = nombreLignes() - 1;
    return piedFlottant() && !ligneMasquee(pied) ? hauteurLigne(pied) : 0;
}

int Grille::hauteurTotale() const
{
    int hauteur = hauteurFixe() + hauteurPied();
    const std::vector<int> &lignes = lignesAffichees();
    const size_t premiere = std::min(size_t(m_rangMinimal), lignes.size());
    // With equal heights a multiplication is enough: 100 rows, a lowest rank of 10 and a height of
    // 18 give 90 * 18 = 1620, besides the fixed rows and the foot.
    if (m_hauteurs.isEmpty())
        return hauteur + int(lignes.size() - premiere) * m_hauteurDefaut;
    for (size_t i = premiere; i < lignes.size(); ++i)
        hauteur += hauteurLigne(lignes[i]);
    return hauteur;
}

QSize Grille::sizeHint() const
{
    return QSize(largeurTotale(), hauteurTotale()).boundedTo({1000, 600});
}

// --- Layout

void Grille::ligneModifiee(int ligne)
{
    // While a new layout is pending, its event repaints the whole grid anyway.
    if (!m_aDisposer)
        repeindreLigne(ligne);
}

void Grille::dispositionModifiee()
{
    redisposer();
}

void Grille::redisposer()
{
    // Marks the layout as stale even if an event is already on its way. Ten changes of width in a
    // row thus cost one event and one layout, while a method that needs positions in between still
    // gets fresh ones from disposer.
    m_aDisposer = true;
    if (m_dispositionPrevue)
        return;
    m_dispositionPrevue = true;
    QCoreApplication::postEvent(this, new QEvent(evenementDisposition));
}

// Does the pending layout, or nothing if there is none, so every method that reads m_visibles or
// the scroll bars can call it first. The flag is cleared before the work, so calls from within
// return at once.
void Grille::disposer() const
{
    if (!m_aDisposer || m_disposition)
        return;
    m_aDisposer = false;
    m_visibles.clear();
    int gauche = 0;
    for (int c = 0; c < nombreColonnes(); ++c) {
        if (colonneMasquee(c))
            continue;
        const int largeur = size_t(c) < m_largeurs.size() ? m_largeurs[size_t(c)] : 64;
        // gauche is counted without scrolling and over the shown columns only. The fixed ones are
        // likewise the first shown ones: with one fixed column and column 0 hidden, column 1 is
        // fixed.
        m_visibles.push_back({c, gauche, largeur, int(m_visibles.size()) < colonnesFixes()});
        gauche += largeur;
    }
    reglerDefilement();
}

// Which bars are needed is decided here at once for both, so that neither can call the other for ever.
void Grille::reglerDefilement() const
{
    // Setting the ranges can resize the viewport or scroll it at once. The flag makes resizeEvent
    // return and keeps scrollContentsBy from ending an edit during that time.
    m_disposition = true;
    const QSize place = maximumViewportSize();
    const int barre = style()->pixelMetric(QStyle::PM_ScrollBarExtent, nullptr, this);
    const int largeur = m_visibles.empty() ? 0 : m_visibles.back().gauche + m_visibles.back().largeur;
    const int hauteur = hauteurTotale();
    // Each bar takes room from the other. In a place of 400 x 300 with bars of 15, contents of 410
    // x 290 need the horizontal bar, which leaves 285 in height, so the second test adds the
    // vertical one.
    bool verticale = hauteur > place.height();
    const bool horizontale = largeur > place.width() - (verticale ? barre : 0);
    verticale = verticale || hauteur > place.height() - (horizontale ? barre : 0);

    const int vue = place.height() - (horizontale ? barre : 0) - hauteurFixe() - hauteurPied();
    const std::vector<int> &lignes = lignesAffichees();
    int tiennent = 0;
    // Counts from the last row upwards how many whole rows fit, so that the end of the bar shows
    // the last row in full. Rows of 18 in a view of 100 fit 5 times; with 40 rows the highest
    // value is then 35.
    for (int reste = vue; tiennent < int(lignes.size()); ++tiennent) {
        reste -= hauteurLigne(lignes[lignes.size() - 1 - size_t(tiennent)]);
        if (reste < 0)
            break;
    }
    tiennent = std::max(tiennent, 1);
    verticalScrollBar()->setPageStep(tiennent);
    // Keeps rows before m_rangMinimal out of reach of the bar. Both min and max are there so that
    // the range never runs backwards, even with few or no rows.
    const int minimum = std::min(m_rangMinimal, int(lignes.size()));
    verticalScrollBar()->setRange(minimum, verticale ? std::max(int(lignes.size()) - tiennent, minimum) : minimum);
    const int visible = place.width() - (verticale ? barre : 0);
    horizontalScrollBar()->setPageStep(std::max(visible, 1));
    horizontalScrollBar()->setRange(0, horizontale ? largeur - visible : 0);
    m_disposition = false;
}

bool Grille::event(QEvent *evenement)
{
    if (evenement->type() == evenementDisposition) {
        // Cleared before disposee is emitted, so that a change made by a listener can post the
        // next event.
        m_dispositionPrevue = false;
        disposer();
        repeindre();
        emit disposee();
        return true;
    }
    return QAbstractScrollArea::event(evenement);
}

void Grille::resizeEvent(QResizeEvent *)
{
    // This comes from a bar that reglerDefilement is just showing or hiding, and its size has been
    // reckoned with already.
    if (m_disposition)
        return;
    m_aDisposer = true;
    disposer();
    emit redimensionnement();
    emit disposee();
}

void Grille::scrollContentsBy(int, int)
{
    // Repaints everything instead of moving pixels: the vertical value counts rows, and fixed
    // rows, fixed columns and the foot do not move along.
    repeindre();
    if (!m_disposition)
        finirEdition();
    emit defilement();
}

// Lists the rows from top to bottom with their places: the fixed ones, those from the bar's value
// on, then the foot. celluleA relies on this order. Without a foot the last row may be cut off by
// the lower edge.
QList<Grille::LigneVisible> Grille::lignesVisibles() const
{
    disposer();
    QList<LigneVisible> visibles;
    int haut = 0;
    for (int l = 0; l < lignesFixes(); ++l) {
        if (ligneMasquee(l))
            continue;
        visibles.append({l, haut, hauteurLigne(l), false});
        haut += hauteurLigne(l);
    }
    const int bas = viewport()->height() - hauteurPied();
    const std::vector<int> &lignes = lignesAffichees();
    size_t i = size_t(verticalScrollBar()->value());
    for (; i < lignes.size() && haut < bas; ++i) {
        const int hauteur = hauteurLigne(lignes[i]);
        if (hauteurPied() > 0 && haut + hauteur > bas)
            break; // the foot follows whole rows
        visibles.append({lignes[i], haut, hauteur, true});
        haut += hauteur;
    }
    // The foot sits right under the last whole row, not at the lower edge. In a view of 100 with
    // all heights 18 and no fixed row, four rows end at 72, a fifth would pass 82, and the foot
    // starts at 72.
    if (hauteurPied() > 0)
        visibles.append({nombreLignes() - 1, haut, hauteurPied(), false});
    return visibles;
}

// The pointer leads into m_visibles and holds only until the next layout. Null means that the
// column is hidden or does not exist.
const Grille::ColonneVisible *Grille::colonneVisible(int colonne) const
{
    disposer();
    const auto trouvee = std::find_if(m_visibles.begin(), m_visibles.end(),
                                      [colonne](const ColonneVisible &v) { return v.colonne == colonne; });
    return trouvee == m_visibles.end() ? nullptr : &*trouvee;
}

QRect Grille::rectangle(const ColonneVisible &colonne, const LigneVisible &ligne) const
{
    const int decalage = horizontalScrollBar()->value();
    const int gauche = colonne.gauche - (colonne.fixe ? 0 : decalage);
    int droite = gauche + colonne.largeur;
    const int nombre = fusion(colonne.colonne, ligne.ligne);
    // The right edge moves to the last shown column of the merge. Column 2 with a merge of 3
    // covers 2 to 4; if 4 is hidden, the cell ends with 3.
    if (nombre > 1)
        for (const ColonneVisible &v : m_visibles)
            if (v.colonne > colonne.colonne && v.colonne < colonne.colonne + nombre)
                droite = v.gauche + v.largeur - (v.fixe ? 0 : decalage);
    return {gauche, ligne.haut, droite - gauche, ligne.hauteur};
}

Grille::Position Grille::celluleA(const QPoint &point) const
{
    const QList<LigneVisible> lignes = lignesVisibles();
    // From the foot up: it lies over the rows that scroll.
    for (auto ligne = lignes.crbegin(); ligne != lignes.crend(); ++ligne) {
        if (point.y() < ligne->haut || point.y() >= ligne->haut + ligne->hauteur)
            continue;
        const int decalage = horizontalScrollBar()->value();
        // Fixed columns stand first in m_visibles and so win over what has scrolled beneath them.
        // Scrolled by 50, with a fixed column 80 wide, x = 60 finds the fixed one, though the next
        // column also reaches there.
        for (const ColonneVisible &colonne : m_visibles) {
            const int x = point.x() + (colonne.fixe ? 0 : decalage);
            // Within a merge the answer is the column where it begins, so a click on any part
            // counts for the same cell.
            if (x >= colonne.gauche && x < colonne.gauche + colonne.largeur)
                return {origineFusion(colonne.colonne, ligne->ligne), ligne->ligne};
        }
        break;
    }
    return {};
}

QRect Grille::rectangleCellule(int colonne, int ligne) const
{
    const ColonneVisible *c = colonneVisible(colonne);
    if (!c)
        return {};
    for (const LigneVisible &l : lignesVisibles())
        if (l.ligne == ligne)
            return rectangle(*c, l);
    return {};
}

QList<int> Grille::colonnesAffichees() const
{
    disposer();
    QList<int> colonnes;
    for (const ColonneVisible &v : m_visibles)
        colonnes << v.colonne;
    return colonnes;
}

int Grille::premiereColonneAffichee() const
{
    disposer();
    return m_visibles.empty() ? -1 : m_visibles.front().colonne;
}

int Grille::derniereColonneAffichee() const
{
    disposer();
    return m_visibles.empty() ? -1 : m_visibles.back().colonne;
}

int Grille::premiereLigne() const
{
    disposer();
    const std::vector<int> &lignes = lignesAffichees();
    // The bar holds a rank; lignesAffichees turns it into the row's number. With no rows the
    // result is -1.
    const size_t rang = size_t(verticalScrollBar()->value());
    return rang < lignes.size() ? lignes[rang] : -1;
}

void Grille::setPremiereLigne(int ligne)
{
    disposer();
    const int rang = rangLigne(ligne);
    if (rang >= 0)
        verticalScrollBar()->setValue(rang);
}

void Grille::setRangMinimal(int rang)
{
    if (rang == m_rangMinimal)
        return;
    m_rangMinimal = rang;
    redisposer();
}

int Grille::nombreVisibles() const
{
    const QList<LigneVisible> lignes = lignesVisibles();
    const int bas = viewport()->height() - hauteurPied();
    // Counts only scrolling rows that fit whole; a row cut off at the bottom does not count, so
    // that montrerLigne brings it fully into view.
    return int(std::count_if(lignes.begin(), lignes.end(),
                             [bas](const LigneVisible &l) { return l.defile && l.haut + l.hauteur <= bas; }));
}

// Scrolls no further than needed, and not at all for a row without a rank. With ranks 10 to 14 in
// view, rank 17 sets the bar to 17 - 5 + 1 = 13, which shows 13 to 17.
void Grille::montrerLigne(int ligne)
{
    disposer();
    const int rang = rangLigne(ligne);
    if (rang < 0)
        return;
    if (rang < verticalScrollBar()->value())
        verticalScrollBar()->setValue(rang);
    else if (rang >= verticalScrollBar()->value() + nombreVisibles())
        verticalScrollBar()->setValue(rang - std::max(nombreVisibles(), 1) + 1);
}

void Grille::setCelluleCourante(int colonne, int ligne)
{
    const Position nouvelle{colonne, ligne};
    if (nouvelle == m_courante)
        return;
    const int ancienne = m_courante.ligne;
    m_courante = nouvelle;
    // Only the two rows concerned are repainted; repeindreLigne drops a negative number, so having
    // no previous row needs no test here.
    if (m_selectionVisible) {
        repeindreLigne(ancienne);
        repeindreLigne(ligne);
    }
    emit celluleCouranteChangee(colonne, ligne);
}

void Grille::repeindreLigne(int ligne)
{
    if (ligne < 0 || ligne >= nombreLignes() || !isVisible())
        return;
    const int rang = rangLigne(ligne);
    // A rough test that spares building the list of rows: a rank before the first one, or further
    // behind it than the view has pixels, is taken as out of sight.
    if (rang >= 0 &&
        (rang < verticalScrollBar()->value() || rang > verticalScrollBar()->value() + viewport()->height()))
        return;
    for (const LigneVisible &l : lignesVisibles())
        if (l.ligne == ligne)
            viewport()->update(0, l.haut, viewport()->width(), l.hauteur);
}

// --- Painting

void Grille::paintEvent(QPaintEvent *evenement)
{
    disposer();
    QPainter peintre(viewport());
    peintre.setFont(font());
    const QRegion region = evenement->region();
    const int bas = viewport()->height() - hauteurPied();
    const int gaucheMobile = colonnesFixes() > 0 && !m_visibles.empty() ? m_visibles.front().largeur : 0;

    const auto ordre = lignesVisibles();
    for (const LigneVisible &ligne : ordre) {
        if (!region.intersects(QRect(0, ligne.haut, viewport()->width(), ligne.hauteur)))
            continue;
        // A scrolling row must not paint into the foot.
        const int hauteur = ligne.defile ? std::min(ligne.hauteur, bas - ligne.haut) : ligne.hauteur;
        int couvertJusqua = -1;
        for (const ColonneVisible &colonne : m_visibles) {
            if (colonne.colonne <= couvertJusqua)
                continue;
            const int nombre = fusion(colonne.colonne, ligne.ligne);
            // A merged cell is painted once, from its first column: a merge of 3 at column 2 sets
            // this to 4, and columns 3 and 4 are passed over.
            couvertJusqua = colonne.colonne + nombre - 1;
            const QRect zone = rectangle(colonne, ligne);
            const int bord = colonne.fixe ? 0 : gaucheMobile;
            // The painter gets the whole cell as zone, so its contents keep their place when it is
            // partly scrolled away, while the clipping to vue hides the rest.
            const QRect vue = zone & QRect(bord, ligne.haut, viewport()->width() - bord, hauteur);
            if (vue.isEmpty() || !region.intersects(vue))
                continue;
            peintre.setClipRect(vue);
            m_peintre->dessinerCellule(&peintre, colonne.colonne, ligne.ligne, zone);
            if (m_selectionVisible && ligne.ligne == m_courante.ligne && ligne.ligne >= lignesFixes())
                peintre.fillRect(vue, QColor(0, 102, 204, 40));
        }
    }
}

// --- Mouse

bool Grille::viewportEvent(QEvent *evenement)
{
    if (evenement->type() == QEvent::Leave)
        emit sortie();
    return QAbstractScrollArea::viewportEvent(evenement);
}

void Grille::mousePressEvent(QMouseEvent *evenement)
{
    // The editor is closed before the press can change the current cell or reach a listener.
    finirEdition();
    const Position cellule = celluleA(evenement->pos());
    m_pressee = cellule;
    m_pointPresse = evenement->pos();
    if (cellule.ligne >= lignesFixes())
        setCelluleCourante(cellule.colonne, cellule.ligne);
    emit presse(cellule.colonne, cellule.ligne, evenement);
}

void Grille::mouseReleaseEvent(QMouseEvent *evenement)
{
    const Position cellule = celluleA(evenement->pos());
    // Taken out here, so one press makes at most one click. A click needs the left button and a
    // release on the cell that was pressed.
    const Position pressee = std::exchange(m_pressee, Position());
    // A listener of relache may delete the grid, after which no member may be touched.
    const QPointer<Grille> vivante(this);
    emit relache(cellule.colonne, cellule.ligne, evenement);
    if (vivante && evenement->button() == Qt::LeftButton && cellule.ligne >= 0 && cellule == pressee)
        cliquer(cellule, evenement->modifiers());
}

void Grille::mouseDoubleClickEvent(QMouseEvent *evenement)
{
    const Position cellule = celluleA(evenement->pos());
    // Check boxes are left out, so that two quick clicks toggle twice.
    const bool donnee = cellule.ligne >= lignesFixes() && !estCaseACocher(cellule.colonne, cellule.ligne);
    // Taken only if somebody is connected to doubleClic. m_pressee is empty since the first
    // release, so the release that still follows does not count as another click.
    if (evenement->button() == Qt::LeftButton && donnee &&
        isSignalConnected(QMetaMethod::fromSignal(&Grille::doubleClic))) {
        emit doubleClic(cellule.colonne, cellule.ligne);
        return;
    }
    mousePressEvent(evenement); // nobody waits for a double click: these are two clicks
}

void Grille::mouseMoveEvent(QMouseEvent *evenement)
{
    // Only a press on a row below the fixed ones can become a drag.
    if (m_glissables && evenement->buttons() & Qt::LeftButton && m_pressee.ligne >= lignesFixes() &&
        (evenement->pos() - m_pointPresse).manhattanLength() >= distanceGlisser) {
        commencerGlisser();
        return;
    }
    emit survol(evenement->pos());
}

void Grille::cliquer(Position cellule, Qt::KeyboardModifiers touches)
{
    const QPointer<Grille> vivante(this);
    const auto [colonne, ligne] = cellule;
    // A check box uses up the click even when it may not be changed: no clic is emitted and no
    // editor opens.
    if (ligne >= lignesFixes() && estCaseACocher(colonne, ligne)) {
        if (peutEditer(colonne, ligne)) {
            cocher(colonne, ligne, !estCochee(colonne, ligne));
            // Reads the state again instead of assuming the new one, so listeners hear what the
            // cell now holds.
            emit caseCliquee(colonne, ligne, estCochee(colonne, ligne));
        }
        return;
    }
    // Only the first shown column folds a node, and the click still goes on to clic and to
    // editing.
    if (estNoeud(ligne) && !m_visibles.empty() && colonne == m_visibles.front().colonne) {
        replierNoeud(ligne, !noeudReplie(ligne));
        emit noeudBascule(ligne, noeudReplie(ligne));
        if (!vivante)
            return;
    }
    emit clic(colonne, ligne);
    if (!vivante)
        return;
    // Of the fixed rows only row 0 sorts. The upper bound below matters because a listener of clic
    // may have removed rows.
    if (ligne == 0 && lignesFixes() > 0)
        trierParClic(colonne, touches & Qt::ShiftModifier);
    else if (ligne >= lignesFixes() && ligne < nombreLignes())
        editer(colonne, ligne);
}

void Grille::commencerGlisser()
{
    // exec() runs until the drop, and the release belongs to the drag. Without clearing this, the
    // next move could start another one.
    m_pressee = {};
    auto *glisser = new QDrag(this);
    auto *donnees = new QMimeData;
    // The data is empty and serves as a mark; the receiving grid finds the rows through the
    // event's source.
    donnees->setData(QStringLiteral("application/x-korvel-lignes"), {});
    glisser->setMimeData(donnees);
    glisser->exec(Qt::MoveAction);
}

void Grille::setAccepteLignes(std::function<bool(Grille *)> accepte)
{
    m_accepteLignes = std::move(accepte);
    setAcceptDrops(bool(m_accepteLignes));
}

void Grille::dragEnterEvent(QDragEnterEvent *evenement)
{
    dragMoveEvent(evenement);
}

void Grille::dragMoveEvent(QDragMoveEvent *evenement)
{
    // source() is null for a drag from another program, and the cast gives null for any other
    // widget, so only grids of this program are accepted.
    auto *source = qobject_cast<Grille *>(evenement->source());
    evenement->setAccepted(source && m_accepteLignes && m_accepteLignes(source));
}

void Grille::dropEvent(QDropEvent *evenement)
{
    auto *source = qobject_cast<Grille *>(evenement->source());
    if (!source || !m_accepteLignes || !m_accepteLignes(source))
        return;
    evenement->acceptProposedAction();
    emit lignesDeposees(source, celluleA(evenement->position().toPoint()).ligne);
}

// --- Keys

void Grille::keyPressEvent(QKeyEvent *evenement)
{
    // Key events arrive accepted. Ignoring first lets a listener of touche claim the key with
    // accept(), which ends the handling here.
    evenement->ignore();
    emit touche(evenement);
    if (evenement->isAccepted())
        return;
    const std::vector<int> &lignes = lignesAffichees();
    // Movement is reckoned in ranks, not row numbers, so the keys follow the order on the screen
    // when rows are sorted or hidden.
    const int rang = rangLigne(m_courante.ligne);
    const int page = std::max(nombreVisibles(), 1);
    int vers = rang;
    switch (evenement->key()) {
    case Qt::Key_Up:
        vers = rang - 1;
        break;
    case Qt::Key_Down:
        vers = rang + 1;
        break;
    case Qt::Key_PageUp:
        vers = rang - page;
        break;
    case Qt::Key_PageDown:
        vers = rang + page;
        break;
    case Qt::Key_Home:
        vers = 0;
        break;
    case Qt::Key_End:
        vers = int(lignes.size()) - 1;
        break;
    case Qt::Key_Space:
    case Qt::Key_F2:
        // Works like a click on the current cell without modifiers, so it ticks, folds or edits as
        // the mouse would.
        if (rang >= 0)
            cliquer(m_courante, Qt::NoModifier);
        evenement->accept();
        return;
    default:
        QAbstractScrollArea::keyPressEvent(evenement);
        return;
    }
    evenement->accept();
    if (lignes.empty())
        return;
    // Clamping stops at the first and last row instead of wrapping. From a rank of -1, Down leads
    // to 0, the first row.
    const int ligne = lignes[size_t(std::clamp(vers, 0, int(lignes.size()) - 1))];
    montrerLigne(ligne);
    setCelluleCourante(std::max(m_courante.colonne, 0), ligne);
}

// --- Sorting

void Grille::setTriable(bool triable)
{
    m_triable = triable;
    repeindre();
}

// A plain click sorts by that column alone, ascending, or flips it if it already leads the
// criteria. With Shift the column is flipped in its place or added last. Sorted by 2 ascending, a
// click on 2 makes it descending, one on 5 leaves only 5, and Shift with 3 then sorts by 5 and 3.
void Grille::trierParClic(int colonne, bool ajouter)
{
    if (!m_triable || (m_peutTrier && !m_peutTrier(colonne)))
        return;
    // A sort set by marquerTri is only a mark, so the click begins with an empty list.
    std::vector<CritereTri> criteres = m_triMarque ? std::vector<CritereTri>() : m_tris;
    const auto present =
        std::find_if(criteres.begin(), criteres.end(), [colonne](const CritereTri &t) { return t.colonne == colonne; });
    if (ajouter && present != criteres.end())
        present->descendant = !present->descendant;
    else if (ajouter)
        criteres.push_back({colonne, false});
    else
        criteres = {{colonne, present == criteres.begin() && present != criteres.end() && !present->descendant}};
    trier(criteres);
    emit triChange(colonneTri(), triDescendant());
}

void Grille::trier(int colonne, bool descendant)
{
    trier(std::vector<CritereTri>{{colonne, descendant}});
}

void Grille::trier(const std::vector<CritereTri> &criteres)
{
    // The editor belongs to a cell whose row is about to move.
    finirEdition();
    m_tris.clear();
    // Columns that do not exist are dropped, so sorting by -1 clears the sort and restores the
    // rows' own order.
    for (const CritereTri &critere : criteres)
        if (critere.colonne >= 0 && critere.colonne < nombreColonnes())
            m_tris.push_back(critere);
    m_triMarque = false;
    retrier();
}

// Records the column and direction without reordering: the rows keep the order in which they are
// supplied, and retrier does nothing until trier lifts the mark.
void Grille::marquerTri(int colonne, bool descendant)
{
    m_tris = {{colonne, descendant}};
    m_triMarque = true;
    setOrdre({});
}

void Grille::retrier()
{
    if (m_triMarque)
        return;
    const int debut = lignesFixes();
    // Fixed rows and a floating foot stay out of the sort. With 12 rows, one of them fixed, and a
    // foot, rows 1 to 10 are sorted.
    const int fin = piedFlottant() ? nombreLignes() - 1 : nombreLignes();
    if (m_tris.empty() || fin <= debut) {
        setOrdre({});
        return;
    }
    std::vector<std::vector<CleTri>> cles;
    for (const CritereTri &critere : m_tris) {
        if (critere.colonne >= nombreColonnes())
            continue;
        std::vector<QString> textes(size_t(fin - debut));
        for (int l = debut; l < fin; ++l)
            textes[size_t(l - debut)] = texte(critere.colonne, l);
        cles.push_back(clesTri(textes, [&](size_t i) {
            // The index counts from the first sorted row, so debut is added to get the row's
            // number.
            const Cellule c = cellule(critere.colonne, debut + int(i));
            return (c.maniere == Cellule::Simple && (c.genre == 3 || c.genre == 4 || c.genre == 6)) ||
                   (c.maniere == Cellule::Evolution && (c.genre == 1 || c.genre == 3));
        }));
    }
    // The rows under a tree node stay behind it.
    std::vector<int> lignes;
    QHash<int, int> enfants;
    for (int l = debut; l < fin; ++l) {
        lignes.push_back(l);
        // Only the node enters the sort; its children are skipped and counted. The count is capped
        // at the last sortable row: with fin at 11, row 9 has at most 1 child.
        const int nombre = std::min(enfantsNoeud(l), fin - 1 - l);
        if (nombre > 0) {
            enfants.insert(l, nombre);
            l += nombre;
        }
    }
    trierLignes(lignes, debut, m_tris, cles);
    if (!enfants.isEmpty()) {
        // Puts the children back behind their nodes. If row 4 has 2 children and the sort gives 7,
        // 4, the result is 7, 4, 5, 6. value() is 0 for rows without children, so they are added
        // once.
        std::vector<int> toutes;
        for (int l : lignes)
            for (int i = 0; i <= enfants.value(l); ++i)
                toutes.push_back(l + i);
        lignes.swap(toutes);
    }
    setOrdre(std::move(lignes));
}

// --- Editing

void Grille::setEditeur(int colonne, const EditeurColonne &editeur)
{
    m_editeurs.insert(colonne, editeur);
}

bool Grille::peutEditer(int colonne, int ligne) const
{
    // Without a rule of its own the grid lets every cell be edited.
    return !m_peutEditer || m_peutEditer(colonne, ligne);
}

void Grille::setValiderEdition(std::function<bool(int, int, QString &)> validation)
{
    // The text is passed by reference, so the function can alter it as well as judge it.
    m_validerEdition = std::move(validation);
}

void Grille::editer(int colonne, int ligne)
{
    if (ligne < lignesFixes() || editeur(colonne).type == EditeurColonne::Aucun || !peutEditer(colonne, ligne))
        return;
    // Scrolls first, because rectangleCellule has no place for a row that is out of view.
    montrerLigne(ligne);
    m_editeur->ouvrir(colonne, ligne);
}

void Grille::finirEdition(bool garder)
{
    m_editeur->fermer(garder);
}

QString Grille::html() const
{
    return htmlGrille(*this);
}
