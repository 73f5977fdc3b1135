#include "displaykit/TPilePopups.h"

#include "displaykit/TpopUpModelGenerique.h"
#include "platform/docking/x11.h"

#include <QApplication>
#include <QMouseEvent>
#include <QWindow>

TPilePopups &TPilePopups::instance()
{
    static TPilePopups pile;
    return pile;
}

void TPilePopups::ajouter(TpopUpModelGenerique *popup, bool modal)
{
    if (m_ouverts.isEmpty())
        qApp->installEventFilter(this);
    m_ouverts.append({popup, modal});
}

void TPilePopups::retirer(TpopUpModelGenerique *popup)
{
    m_ouverts.removeIf([popup](const Ouvert &o) { return !o.popup || o.popup == popup; });
    if (m_ouverts.isEmpty() && qApp)
        qApp->removeEventFilter(this);
}

bool TPilePopups::aEnregistrer() const
{
    return std::ranges::any_of(m_ouverts, [](const Ouvert &o) { return o.popup && o.popup->aEnregistrer(); });
}

void TPilePopups::fermerTout()
{
    const QList<Ouvert> ouverts = m_ouverts;
    for (auto ouvert = ouverts.rbegin(); ouvert != ouverts.rend(); ++ouvert)
        if (ouvert->popup)
            ouvert->popup->Fermer();
}

bool TPilePopups::remonter(const TCouverture *couverture) const
{
    const auto porte = [couverture](const TpopUpModelGenerique *popup) {
        return popup && (popup == couverture || popup->isAncestorOf(couverture->hote()));
    };
    int i = int(m_ouverts.size()) - 1;
    while (i >= 0 && !porte(m_ouverts[i].popup))
        --i;
    bool remonte = false;
    const x11::GardeActive garde(couverture->isWindow() && couverture->hote() ? couverture->hote()->window()->winId()
                                                                              : 0);
    for (++i; i < m_ouverts.size(); ++i) {
        TpopUpModelGenerique *popup = m_ouverts[i].popup;
        if (!popup || !popup->isVisible())
            continue;
        popup->raise();
        remonte = true;
    }
    return remonte;
}

int TPilePopups::premierPermis() const
{
    for (int i = m_ouverts.size() - 1; i >= 0; --i) {
        if (m_ouverts[i].modal && m_ouverts[i].popup && m_ouverts[i].popup->isVisible())
            return i;
    }
    return -1;
}

bool TPilePopups::permis(const QWidget *widget) const
{
    const int premier = premierPermis();
    if (premier < 0 || !widget)
        return true;
    const Qt::WindowType genre = widget->window()->windowType();
    if (genre == Qt::Popup || genre == Qt::ToolTip)
        return true;
    // The page of a Navigateur is a window of its own, and hides by itself under a popup.
    if (widget->window()->windowFlags().testFlag(Qt::WindowDoesNotAcceptFocus))
        return true;
    // A dialog of the toolkit (choice of a file) that one of them has opened.
    const QWidget *dialogue = QApplication::activeModalWidget();
    for (const QWidget *w = widget; w; w = w->parentWidget()) {
        if (w == dialogue)
            return true;
        for (int i = premier; i < m_ouverts.size(); ++i) {
            if (m_ouverts[i].popup == w)
                return true;
        }
    }
    return false;
}

bool TPilePopups::eventFilter(QObject *objet, QEvent *evenement)
{
    const QEvent::Type type = evenement->type();
    switch (type) {
    case QEvent::MouseMove:
        if (static_cast<QMouseEvent *>(evenement)->buttons())
            return false;
        break;
    case QEvent::Close:
        if (!evenement->spontaneous())
            return false;
        break;
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonDblClick:
    case QEvent::Wheel:
    case QEvent::KeyPress:
    case QEvent::Shortcut:
    case QEvent::ContextMenu:
    case QEvent::TouchBegin:
    case QEvent::TabletPress:
    case QEvent::DragEnter:
    case QEvent::Enter:
    case QEvent::HoverEnter:
    case QEvent::HoverMove:
    case QEvent::ToolTip:
        break;
    default:
        return false;
    }
    if (QApplication::activePopupWidget())
        return false;

    // A press gives the focus before the widget's own event: it has to stop at the window.
    QWidget *widget = nullptr;
    if (objet->isWindowType()) {
        auto *fenetre = static_cast<QWindow *>(objet);
        widget = fenetre->handle() ? QWidget::find(fenetre->winId()) : nullptr;
        if (!widget)
            return false;
        if (type == QEvent::KeyPress) {
            if (widget->focusWidget())
                widget = widget->focusWidget();
        } else if (auto *pointe = dynamic_cast<QSinglePointEvent *>(evenement)) {
            if (QWidget *enfant = widget->childAt(pointe->position().toPoint()))
                widget = enfant;
        }
    } else {
        QObject *o = objet;
        while (o && !o->isWidgetType())
            o = o->parent();
        widget = static_cast<QWidget *>(o);
    }
    if (permis(widget))
        return false;
    if (type == QEvent::MouseButtonPress && !m_ouverts.isEmpty() && m_ouverts.last().popup) {
        QWidget *dernier = m_ouverts.last().popup;
        dernier->raise();
        dernier->activateWindow();
    }
    evenement->ignore();
    return true;
}
