#include "controls/ListeDeroulante.h"

#include "charts/couleurs.h"
#include "controls/TZeltoComboBox.h"
#include "controls/UZeltoCommun.h"
#include "pictures/TFormG.h"

#include <QApplication>
#include <QKeyEvent>
#include <QPainter>
#include <QPointer>
#include <QScrollBar>
#include <QTimer>

ListeDeroulante::ListeDeroulante(TZeltoComboBox *boite) : QAbstractScrollArea(boite), m_boite(boite)
{
    setWindowFlags(Qt::Popup | Qt::FramelessWindowHint);
    setAttribute(Qt::WA_WindowPropagation);
    setFrameShape(QFrame::Box);
    setFrameShadow(QFrame::Plain); // a sunken box is twice as thick, at the cost of the last row
    setLineWidth(1);
    setMouseTracking(true);
    viewport()->setMouseTracking(true);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    QPalette couleurs = palette();
    couleurs.setColor(QPalette::WindowText, Couleur::TexteDiscret);
    setPalette(couleurs);
    viewport()->setAttribute(Qt::WA_OpaquePaintEvent);
}

void ListeDeroulante::ouvrir()
{
    const int lignes = m_boite->count();
    const int hauteurItem = m_boite->m_hauteurItem;
    const QPoint coin = m_boite->mapToGlobal(QPoint(0, 0));
    const QRect ecran = ecranSous(coin, m_boite);
    const QSize taille(qMin(m_boite->largeurListe(), qMax(m_boite->width(), ecran.width() * 2 / 3)),
                       (lignes ? qMin(lignes, 12) : 2) * hauteurItem + 2);
    QRect cadre(coin + QPoint(0, m_boite->height() + 1), taille);
    if (cadre.bottom() > ecran.bottom() && coin.y() - 1 - taille.height() >= ecran.top())
        cadre.moveBottom(coin.y() - 2);
    cadre.moveLeft(qMax(ecran.left(), qMin(cadre.left(), ecran.right() + 1 - cadre.width())));

    m_vise = m_boite->m_index;
    m_pressionIci = false;
    m_ouverture = QCursor::pos();
    setGeometry(cadre);
    verticalScrollBar()->setSingleStep(hauteurItem);
    verticalScrollBar()->setPageStep(viewport()->height());
    verticalScrollBar()->setRange(0, qMax(0, lignes * hauteurItem - (taille.height() - 2)));
    // The chosen item stands in the middle, unless the list can show it from its start.
    verticalScrollBar()->setValue(m_vise < 12 ? 0 : (m_vise - 6) * hauteurItem);
    m_placeBoite = placeBoite();
    m_boite->window()->installEventFilter(this);
    show();
    setFocus();
}

// The list lies where its box was. The window lays out its controls only after this.
bool ListeDeroulante::eventFilter(QObject *objet, QEvent *event)
{
    if (event->type() == QEvent::Move || event->type() == QEvent::Resize)
        QTimer::singleShot(0, this, [this] {
            if (placeBoite() != m_placeBoite)
                hide();
        });
    return QAbstractScrollArea::eventFilter(objet, event);
}

QRect ListeDeroulante::placeBoite() const
{
    return {m_boite->mapToGlobal(QPoint()), m_boite->size()};
}

void ListeDeroulante::resizeEvent(QResizeEvent *event)
{
    verticalScrollBar()->setPageStep(viewport()->height());
    QAbstractScrollArea::resizeEvent(event);
}

QRect ListeDeroulante::place(int index, Zone zone) const
{
    const TZeltoComboBoxItem *item = m_boite->GetItem(index);
    if (!item)
        return {};
    const int hauteur = m_boite->m_hauteurItem;
    const QRect ligne(0, index * hauteur - verticalScrollBar()->value(), viewport()->width(), hauteur);
    if (zone == Case)
        return item->AvecCase ? QRect(5, ligne.top() + 5, 13, 13) : QRect();
    if (zone == IconeDroite) {
        const QSize icone = tailleImage(m_boite->image(item->IconeDroite));
        return icone.isEmpty() ? QRect()
                               : QRect(QPoint(ligne.right() + 1 - icone.width(),
                                              ligne.top() + (hauteur - icone.height()) / 2 + item->DecalageIcone),
                                       icone);
    }
    return ligne;
}

void ListeDeroulante::paintEvent(QPaintEvent *event)
{
    static const QImage cases[] = {FormG().getImageNommee(QStringLiteral("CHECKNC")),
                                   FormG().getImageNommee(QStringLiteral("CHECKC"))};
    QPainter toile(viewport());
    toile.fillRect(event->rect(), m_boite->m_fondItems);
    const int hauteur = m_boite->m_hauteurItem;
    const int debut = (verticalScrollBar()->value() + event->rect().top()) / hauteur;
    const int fin = qMin(m_boite->count() - 1, (verticalScrollBar()->value() + event->rect().bottom()) / hauteur);
    for (int i = debut; i <= fin; ++i) {
        const TZeltoComboBoxItem &item = *m_boite->GetItem(i);
        const QRect ligne = place(i, Texte);
        if (i == m_vise && item.selectionnable())
            toile.fillRect(ligne, QColor(255, 251, 210));
        int x = 5;
        if (item.AvecCase) {
            toile.drawImage(place(i, Case), cases[item.Coche]);
            x += 13 + 5;
        }
        if (const QImage icone = m_boite->image(item.IconeGauche); !icone.isNull()) {
            toile.drawImage(x, ligne.top() + (hauteur - tailleImage(icone).height()) / 2 + item.DecalageIcone, icone);
            x += tailleImage(icone).width() + 5;
        }
        const QRect droite = place(i, IconeDroite);
        if (!droite.isEmpty())
            toile.drawImage(droite, m_boite->image(item.IconeDroite));
        const bool titre = item.TypeItem == TZeltoComboBoxItem::Titre;
        toile.setFont(titre ? m_boite->m_policeTitres : m_boite->font());
        toile.setPen(Qt::black);
        const LigneTexte texte(toile.font());
        const int y = ligne.top() + (hauteur - texte.hauteur + 1) / 2 + texte.base;
        x += m_boite->m_avecTitres && !titre ? 12 : 2;
        const int libre = (droite.isEmpty() ? ligne.right() + 1 : droite.left()) - x;
        toile.drawText(x, y, toile.fontMetrics().elidedText(item.Libelle, Qt::ElideRight, libre));
    }
}

int ListeDeroulante::ligneSous(const QPoint &point) const
{
    if (!viewport()->rect().contains(point))
        return -1;
    const int ligne = (point.y() + verticalScrollBar()->value()) / m_boite->m_hauteurItem;
    return ligne < m_boite->count() ? ligne : -1;
}

ListeDeroulante::Zone ListeDeroulante::zoneSous(int index, const QPoint &point) const
{
    // Its whole height answers: a click just beside a mark is meant for it.
    for (const Zone zone : {IconeDroite, Case})
        if (const QRect marque = place(index, zone);
            !marque.isEmpty() && point.x() >= marque.left() - 2 && point.x() <= marque.right() + 2)
            return zone;
    return Texte;
}

void ListeDeroulante::viser(int index, bool montrer)
{
    if (!m_boite->GetItem(index))
        return;
    m_vise = index;
    if (montrer) {
        const int haut = index * m_boite->m_hauteurItem;
        QScrollBar *barre = verticalScrollBar();
        if (haut < barre->value())
            barre->setValue(haut);
        else if (haut + m_boite->m_hauteurItem > barre->value() + viewport()->height())
            barre->setValue(haut + m_boite->m_hauteurItem - viewport()->height());
    }
    viewport()->update();
}

// A press outside comes to the list itself, and a scroll area only hands on those of its viewport.
bool ListeDeroulante::event(QEvent *event)
{
    if (event->type() == QEvent::MouseButtonPress) {
        if (auto *souris = static_cast<QMouseEvent *>(event); !rect().contains(souris->pos())) {
            mousePressEvent(souris);
            return true;
        }
    }
    return QAbstractScrollArea::event(event);
}

void ListeDeroulante::mousePressEvent(QMouseEvent *event)
{
    if (rect().contains(event->pos())) {
        m_pressionIci = true;
        return;
    }
    // A click on the box that opened the list only closes it.
    const QPoint point = m_boite->mapFromGlobal(event->globalPosition().toPoint());
    setAttribute(Qt::WA_NoMouseReplay, m_boite->rect().contains(point));
    hide();
}

void ListeDeroulante::mouseMoveEvent(QMouseEvent *event)
{
    const int index = ligneSous(event->pos());
    if (index >= 0 && index != m_vise)
        viser(index, false);
    if (event->buttons() &&
        (event->globalPosition().toPoint() - m_ouverture).manhattanLength() > QApplication::startDragDistance())
        m_pressionIci = m_pressionIci || index >= 0;
    viewport()->setCursor(index >= 0 && zoneSous(index, event->pos()) != Texte ? Qt::PointingHandCursor
                                                                               : Qt::ArrowCursor);
}

void ListeDeroulante::mouseReleaseEvent(QMouseEvent *event)
{
    const int index = ligneSous(event->pos());
    if (m_pressionIci && event->button() == Qt::LeftButton && index >= 0)
        activer(index, zoneSous(index, event->pos()));
}

void ListeDeroulante::wheelEvent(QWheelEvent *event)
{
    QAbstractScrollArea::wheelEvent(event);
    viser(ligneSous(event->position().toPoint()), false); // another item stands under the mouse now
}

void ListeDeroulante::keyPressEvent(QKeyEvent *event)
{
    const bool alt = event->modifiers() & Qt::AltModifier;
    switch (event->key()) {
    case Qt::Key_Escape:
    case Qt::Key_F4:
        hide();
        return;
    case Qt::Key_Return:
    case Qt::Key_Enter:
    case Qt::Key_Tab:
        activer(m_vise, Texte);
        return;
    case Qt::Key_Up:
    case Qt::Key_Down:
        if (alt)
            hide();
        else
            viser(m_boite->voisin(m_vise, event->key() == Qt::Key_Up ? -1 : 1), true);
        return;
    case Qt::Key_PageUp:
        viser(m_boite->voisin(m_vise, -11), true);
        return;
    case Qt::Key_PageDown:
        viser(m_boite->voisin(m_vise, 11), true);
        return;
    case Qt::Key_Home:
        viser(m_boite->voisin(-1, 1), true);
        return;
    case Qt::Key_End:
        viser(m_boite->voisin(m_boite->count(), -1), true);
        return;
    case Qt::Key_Space:
        if (const TZeltoComboBoxItem *item = m_boite->GetItem(m_vise); item && item->AvecCase) {
            activer(m_vise, Case);
            return;
        }
        break;
    default:
        break;
    }
    viser(m_boite->frapper(event->text(), m_vise), true);
}

void ListeDeroulante::activer(int index, Zone zone)
{
    TZeltoComboBoxItem *item = m_boite->GetItem(index);
    hide();
    if (!item)
        return;
    if (zone == Texte && item->AvecCase && m_boite->m_choixMultiple)
        zone = Case;
    if (zone == Case)
        item->Coche = !item->Coche;
    m_boite->setFocus();
    m_boite->update();
    if (zone == Case)
        emit m_boite->OnCheckChange(item);
    else if (zone == IconeDroite)
        emit m_boite->OnClickIcone(item);
    else
        m_boite->choisir(index);
}

void ListeDeroulante::hideEvent(QHideEvent *event)
{
    m_boite->window()->removeEventFilter(this);
    // While the list held the mouse, the box didn't hear it leave.
    m_boite->m_survole = m_boite->rect().contains(m_boite->mapFromGlobal(QCursor::pos()));
    m_boite->update();
    QAbstractScrollArea::hideEvent(event);
}
