#include "displaykit/TCouverture.h"

#include <QApplication>
#include <QCloseEvent>
#include <QDeadlineTimer>
#include <QPainter>
#include <QScreen>
#include <QWindow>

namespace {
bool enFenetres = false;
// The window manager takes a moment to remove a cover, and the next one would keep it in its picture of the screen.
constexpr int DelaiRetrait = 150;
QDeadlineTimer retraitEnCours;
} // namespace

void TCouverture::utiliserFenetres(bool oui)
{
    enFenetres = oui;
}

TCouverture::TCouverture(QWidget *proprietaire) : QWidget(proprietaire), m_proprietaire(proprietaire)
{
    hide();
    setAttribute(Qt::WA_QuitOnClose, false);
    setFocusPolicy(Qt::StrongFocus);
    m_reprise.setSingleShot(true);
    // The picture no longer fits: step aside for a moment and take a new one.
    connect(&m_reprise, &QTimer::timeout, this, [this] {
        if (!isVisible())
            return;
        m_fond = {};
        hide();
        QTimer::singleShot(100, this, &TCouverture::suivre);
    });
}

TCouverture::~TCouverture()
{
    surveiller(nullptr);
}

void TCouverture::surveiller(QWidget *hote)
{
    for (const auto &widget : std::as_const(m_surveilles)) {
        if (widget) {
            widget->removeEventFilter(this);
            disconnect(widget, &QObject::destroyed, this, nullptr);
        }
    }
    m_surveilles.clear();
    m_hote = hote;
    for (QWidget *widget = hote; widget; widget = widget->parentWidget()) {
        widget->installEventFilter(this);
        m_surveilles.append(widget);
        if (widget->isWindow())
            break;
    }
    if (hote)
        connect(hote, &QObject::destroyed, this, [this] {
            m_posee = false;
            hide();
            hotePerdu();
        });
}

void TCouverture::couvrir(QWidget *hote)
{
    m_focusAvant = QApplication::focusWidget();
    surveiller(hote);
    QWidget *fenetre = hote->window();
    const auto drapeaux = enFenetres ? Qt::Dialog | Qt::FramelessWindowHint : Qt::WindowFlags(Qt::Widget);
    if (parentWidget() != fenetre || isWindow() != enFenetres)
        setParent(fenetre, drapeaux);
    m_fond = {};
    m_posee = true;
    suivre();
}

void TCouverture::afficherLibre()
{
    m_focusAvant = QApplication::focusWidget();
    surveiller(nullptr);
    m_fond = {};
    m_posee = false;
    setParent(nullptr, Qt::Dialog | Qt::FramelessWindowHint);
    preparer();
    move(screen()->availableGeometry().center() - rect().center());
    show();
    raise();
    montree();
}

void TCouverture::decouvrir()
{
    const bool avaitFocus = QApplication::focusWidget() == nullptr || isAncestorOf(QApplication::focusWidget()) ||
                            QApplication::focusWidget() == this;
    m_posee = false;
    m_reprise.stop();
    if (isWindow() && isVisible() && QGuiApplication::platformName() == "xcb")
        retraitEnCours.setRemainingTime(DelaiRetrait);
    hide();
    if (avaitFocus)
        rendreFocus();
    surveiller(nullptr);
    m_fond = {};
    // Back to the owner, so that it does not go with a window that it no longer covers.
    if (parentWidget() != m_proprietaire)
        setParent(m_proprietaire, Qt::Widget);
}

void TCouverture::rendreFocus()
{
    QWidget *cible = m_focusAvant;
    if (!cible || !cible->isVisible() || !cible->isEnabled())
        cible = m_hote;
    if (!cible)
        return;
    if (isWindow())
        cible->activateWindow();
    cible->setFocus(Qt::OtherFocusReason);
}

void TCouverture::prendreFocus()
{
    if (isWindow())
        activateWindow();
    QWidget *actuel = QApplication::focusWidget();
    if (actuel && isAncestorOf(actuel))
        return;
    if (QWidget *premier = premierFocus()) {
        premier->setFocus(Qt::OtherFocusReason);
        return;
    }
    setFocus(Qt::OtherFocusReason);
    focusNextPrevChild(true);
}

QRect TCouverture::placeDansHote() const
{
    return m_hote ? m_hote->rect() : rect();
}

void TCouverture::suivre()
{
    if (!m_posee || !m_hote)
        return;
    QWidget *fenetre = m_hote->window();
    const bool voir = m_hote->isVisible() && !fenetre->isMinimized();
    if (!voir) {
        hide();
        return;
    }
    occuperPlace();
    if (isVisible()) {
        if (isWindow() && laisseVoirHote() && m_fond.deviceIndependentSize().toSize() != size())
            m_reprise.start(200);
        return;
    }
    if (laisseVoirHote() && m_fond.isNull() && !retraitEnCours.hasExpired())
        return QTimer::singleShot(int(retraitEnCours.remainingTime()) + 1, this, &TCouverture::suivre);
    // What prepares itself may change its size.
    preparer();
    occuperPlace();
    capturer();
    show();
    raise();
    montree();
}

void TCouverture::occuperPlace()
{
    const QRect place = placeDansHote();
    setGeometry(
        QRect(isWindow() ? m_hote->mapToGlobal(place.topLeft()) : m_hote->mapTo(m_hote->window(), place.topLeft()),
              place.size()));
}

// QWidget::grab would leave a docked module blank, since it is another program's window.
void TCouverture::capturer()
{
    if (!isWindow() || !laisseVoirHote() || m_fond.deviceIndependentSize().toSize() == size())
        return;
    QWidget *fenetre = m_hote->window();
    // What the program has just changed isn't on the screen yet.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::LayoutRequest);
    fenetre->repaint();
    const QRect zone(fenetre->mapFromGlobal(pos()), size());
    if (fenetre->windowHandle())
        m_fond = fenetre->screen()->grabWindow(fenetre->winId(), zone.x(), zone.y(), zone.width(), zone.height());
    if (m_fond.isNull())
        m_fond = fenetre->grab(zone);
}

void TCouverture::peindreFond(QPainter &peintre) const
{
    if (isWindow())
        peintre.drawPixmap(0, 0, m_fond);
}

void TCouverture::paintEvent(QPaintEvent *)
{
    QPainter peintre(this);
    peindreFond(peintre);
}

// The window system can't take it away alone; the program that ends can.
void TCouverture::closeEvent(QCloseEvent *evenement)
{
    if (evenement->spontaneous()) {
        evenement->ignore();
        return;
    }
    m_posee = false;
    hotePerdu();
}

bool TCouverture::event(QEvent *evenement)
{
    const bool traite = QWidget::event(evenement);
    switch (evenement->type()) {
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonRelease:
    case QEvent::MouseButtonDblClick:
    case QEvent::MouseMove:
    case QEvent::Wheel:
    case QEvent::ContextMenu:
    case QEvent::KeyPress:
    case QEvent::KeyRelease:
        // Nothing goes on to the window that lies beneath.
        evenement->accept();
        return true;
    default:
        return traite;
    }
}

bool TCouverture::eventFilter(QObject *objet, QEvent *evenement)
{
    switch (evenement->type()) {
    case QEvent::Move:
    case QEvent::Resize:
    case QEvent::Show:
    case QEvent::Hide:
    case QEvent::WindowStateChange:
        suivre();
        break;
    default:
        break;
    }
    return QWidget::eventFilter(objet, evenement);
}

// A child cover would hand the focus on to the screen beneath it.
bool TCouverture::focusNextPrevChild(bool suivant)
{
    if (isWindow())
        return QWidget::focusNextPrevChild(suivant);
    QWidget *depart = QApplication::focusWidget();
    if (!depart || !isAncestorOf(depart))
        depart = this;
    QWidget *widget = depart;
    do {
        widget = suivant ? widget->nextInFocusChain() : widget->previousInFocusChain();
        if (isAncestorOf(widget) && widget->isVisible() && widget->isEnabled() &&
            (widget->focusPolicy() & Qt::TabFocus)) {
            widget->setFocus(suivant ? Qt::TabFocusReason : Qt::BacktabFocusReason);
            break;
        }
    } while (widget != depart);
    return true;
}
