#include "platform/docking/FenetreHote.h"

#include <QGuiApplication>

FenetreHote::FenetreHote(QWindow *fenetre, QObject *parent) : QObject(parent), m_fenetre(fenetre)
{
    qApp->installNativeEventFilter(this);
    x11::garderImage(fenetre->winId());
    m_disposition.setSingleShot(true);
    m_disposition.setInterval(100);
    connect(&m_disposition, &QTimer::timeout, this, [this] { reserver(m_touches); });
}

void FenetreHote::reserver(const QList<x11::Touche> &touches)
{
    m_touches = touches;
    x11::reserverTouches(m_fenetre->winId(), touches);
}

// From X11 itself: Qt passes over a loss and a return of the keys that follow each other closely.
bool FenetreHote::nativeEventFilter(const QByteArray &genre, void *message, qintptr *)
{
    if (m_montree && genre == "xcb_generic_event_t" && x11::recoitClavier(message, m_fenetre->winId()))
        QMetaObject::invokeMethod(this, &FenetreHote::rendreClavier, Qt::QueuedConnection);
    if (!m_touches.isEmpty() && genre == "xcb_generic_event_t" && x11::changeDisposition(message))
        m_disposition.start();
    return false;
}

void FenetreHote::montrer(WId ancree)
{
    if (m_montree && m_montree != ancree)
        x11::masquer(m_montree);
    m_montree = ancree;
}

void FenetreHote::rendreClavier()
{
    if (!m_montree || x11::clavier() != m_fenetre->winId())
        return;
    for (const QWindow *autre : QGuiApplication::topLevelWindows())
        if (autre != m_fenetre && autre->isVisible() && autre->type() != Qt::ToolTip &&
            !autre->flags().testFlag(Qt::WindowDoesNotAcceptFocus))
            return;
    x11::donnerClavier(m_montree);
}
