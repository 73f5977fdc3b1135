#include "workbench/MenuSurvole.h"

#include <QApplication>
#include <QMouseEvent>

MenuSurvole::MenuSurvole(QWidget *parent) : QWidget(parent)
{
    hide();
    setMouseTracking(true);
}

void MenuSurvole::survoler(int entree)
{
    if (entree == m_survolee)
        return;
    m_survolee = entree;
    setCursor(entree >= 0 && active(entree) ? Qt::PointingHandCursor : Qt::ArrowCursor);
    update();
}

void MenuSurvole::cliquer(int entree)
{
    if (entree >= 0 && active(entree))
        choisir(entree);
}

void MenuSurvole::mouseMoveEvent(QMouseEvent *evenement)
{
    survoler(entreeSous(evenement->position().toPoint()));
}

void MenuSurvole::mouseReleaseEvent(QMouseEvent *evenement)
{
    cliquer(entreeSous(evenement->position().toPoint()));
}

void MenuSurvole::leaveEvent(QEvent *)
{
    Fermer();
}

// The mouse may never come in, and the keys stay with the page.
void MenuSurvole::showEvent(QShowEvent *)
{
    survoler(-1);
    qApp->installEventFilter(this);
}

void MenuSurvole::hideEvent(QHideEvent *)
{
    qApp->removeEventFilter(this);
}

bool MenuSurvole::eventFilter(QObject *objet, QEvent *evenement)
{
    if (evenement->type() == QEvent::WindowDeactivate && objet == window())
        Fermer(); // a message that came by itself gets its own keys
    if (evenement->type() == QEvent::MouseButtonPress &&
        !rect().contains(mapFromGlobal(static_cast<QMouseEvent *>(evenement)->globalPosition().toPoint())))
        Fermer();
    if (evenement->type() != QEvent::KeyPress)
        return false;
    const auto *touche = static_cast<QKeyEvent *>(evenement);
    switch (touche->key()) {
    case Qt::Key_Up:
    case Qt::Key_Down:
        survoler(std::clamp(m_survolee + (touche->key() == Qt::Key_Up ? -1 : 1), 0, nombre() - 1));
        return true;
    case Qt::Key_Space:
    case Qt::Key_Return:
    case Qt::Key_Enter:
        if (!touche->isAutoRepeat())
            cliquer(m_survolee);
        return true;
    case Qt::Key_Escape:
    case Qt::Key_Tab:
    case Qt::Key_Backtab:
        Fermer();
        return false;
    default:
        return false;
    }
}
