#include "workbench/TGestionActionTab.h"

#include "controls/UGestionnaireGraphiqueCommun.h"
#include "controls/UZeltoCommun.h"
#include "displaykit/tables/Grille.h"
#include "pictures/TFormG.h"

#include <QApplication>
#include <QMouseEvent>
#include <QPainter>

static constexpr int HAUTEUR = 26;

TGestionActionTab::TGestionActionTab(Grille *grille, QWidget *parent)
    : QWidget(parent), m_grille(grille), m_cellules(grille->viewport())
{
    hide();
    setMouseTracking(true);
    setFont(PoliceArial(13));
    connect(grille, &Grille::defilement, this, &TGestionActionTab::Fermer);
    connect(grille, &Grille::doubleClic, this, &TGestionActionTab::Fermer);
    connect(grille, &Grille::presse, this, [this](int colonne, int ligne) {
        if (colonne != m_colonne || ligne != m_ligne)
            Fermer();
    });
}

void TGestionActionTab::Ajouter(int code, const QString &libelle, int icone, bool active)
{
    m_actions.append({code, libelle, icone, active});
}

void TGestionActionTab::SetLibelle(int code, const QString &libelle)
{
    for (TUneActionTab &action : m_actions)
        if (action.code == code)
            action.libelle = libelle;
}

void TGestionActionTab::ajuster()
{
    int largeur = 0;
    for (const TUneActionTab &action : m_actions)
        largeur = std::max(largeur, 25 + fontMetrics().horizontalAdvance(action.libelle) +
                                        (action.icone ? FormG().getLargeurImage(action.icone) + 10 : 0));
    resize(largeur, HAUTEUR * int(m_actions.size()));
}

void TGestionActionTab::Basculer(int colonne, int ligne)
{
    if (isVisible() && ligne == m_ligne)
        return Fermer();
    m_colonne = colonne;
    const QRect cellule = m_grille->rectangleCellule(colonne, ligne);
    Afficher(ligne, m_cellules->mapTo(parentWidget(), cellule.bottomRight() + QPoint(1, 1)));
}

void TGestionActionTab::Afficher(int ligne, const QPoint &ancre)
{
    m_ligne = ligne;
    m_survolee = -1;
    ajuster();
    // Under the last rows there may be no room for it.
    move(ancre.x() - width(), std::max(0, std::min(ancre.y() - 4, parentWidget()->height() - height())));
    show();
    raise();
    qApp->installEventFilter(this);
}

void TGestionActionTab::Fermer()
{
    const bool ouvert = std::exchange(m_ligne, -1) != -1;
    hide();
    qApp->removeEventFilter(this);
    if (ouvert && !m_cellules->rect().contains(m_cellules->mapFromGlobal(QCursor::pos()))) {
        QEvent sortie(QEvent::Leave); // it was kept from the table
        QCoreApplication::sendEvent(m_cellules, &sortie);
    }
}

// A click elsewhere closes it, and so does Escape. What a click in the grid does, the grid's owner decides.
bool TGestionActionTab::eventFilter(QObject *objet, QEvent *evenement)
{
    if (objet == m_cellules && (evenement->type() == QEvent::MouseMove || evenement->type() == QEvent::Leave))
        return true; // the menu's row stays lit, and no other
    if (evenement->type() == QEvent::KeyPress && static_cast<QKeyEvent *>(evenement)->key() == Qt::Key_Escape) {
        Fermer();
    } else if (evenement->type() == QEvent::MouseButtonPress) {
        const QPoint point = static_cast<QMouseEvent *>(evenement)->globalPosition().toPoint();
        const auto dans = [point](const QWidget *w) { return w->rect().contains(w->mapFromGlobal(point)); };
        if (!dans(this) && !dans(m_cellules))
            Fermer();
    }
    return false;
}

void TGestionActionTab::paintEvent(QPaintEvent *)
{
    QPainter toile(this);
    toile.fillRect(rect(), CouleurDepuisNombre(13827327));
    toile.setPen(CouleurDepuisNombre(10156794));
    toile.drawPolyline(QPolygon({{0, -1}, {0, height() - 1}, {width() - 1, height() - 1}, {width() - 1, -1}}));
    for (int i = 0; i < m_actions.size(); ++i) {
        const TUneActionTab &action = m_actions[i];
        const QRect ligne(0, i * HAUTEUR, width(), HAUTEUR);
        if (i == m_survolee)
            FormG().dessinerImage3H(ii_interface_actionSG, ii_interface_actionSC, ii_interface_actionSD, toile,
                                    ligne.adjusted(0, 1, 0, 0));
        int x = 10;
        if (action.icone) {
            const int hauteur = FormG().getHauteurImage(action.icone);
            FormG().dessinerImage(action.icone, toile, x, ligne.top() + (HAUTEUR - hauteur + 1) / 2);
            x += FormG().getLargeurImage(action.icone) + 10;
        }
        QFont police = font();
        police.setStrikeOut(!action.active);
        toile.setFont(police);
        toile.setPen(CouleurDepuisNombre(3552822));
        toile.drawText(ligne.adjusted(x, 0, 0, 0), Qt::AlignVCenter | Qt::AlignLeft, action.libelle);
    }
}

int TGestionActionTab::placeSous(const QPoint &point) const
{
    return rect().contains(point) ? point.y() / HAUTEUR : -1;
}

void TGestionActionTab::survoler(int place)
{
    if (place == m_survolee)
        return;
    m_survolee = place;
    setCursor(place >= 0 && m_actions[place].active ? Qt::PointingHandCursor : Qt::ArrowCursor);
    update();
}

void TGestionActionTab::mouseMoveEvent(QMouseEvent *evenement)
{
    survoler(placeSous(evenement->position().toPoint()));
}

void TGestionActionTab::leaveEvent(QEvent *)
{
    survoler(-1);
    Fermer();
}

void TGestionActionTab::mouseReleaseEvent(QMouseEvent *evenement)
{
    const int place = placeSous(evenement->position().toPoint());
    if (place < 0 || !m_actions[place].active)
        return;
    const int code = m_actions[place].code, ligne = m_ligne;
    Fermer();
    parentWidget()->repaint(geometry()); // a popup may take a picture of the page
    emit choisie(code, ligne);
}
