#include "platform/docking/FenetreAncree.h"

#include "platform/docking/x11.h"

#include <QAccessibleObject>
#include <QGuiApplication>

namespace {

// What a screen reader sees of this program. Qt lists its top-level windows there, and leaves out a docked one.
class ProgrammeAncre : public QAccessibleApplication
{
public:
    int childCount() const override { return QAccessibleApplication::childCount() + (ancree() ? 1 : 0); }
    QAccessibleInterface *child(int rang) const override
    {
        return rang == QAccessibleApplication::childCount() ? ancree() : QAccessibleApplication::child(rang);
    }
    int indexOfChild(const QAccessibleInterface *enfant) const override
    {
        return enfant && enfant == ancree() ? QAccessibleApplication::childCount()
                                            : QAccessibleApplication::indexOfChild(enfant);
    }

private:
    static QAccessibleInterface *ancree()
    {
        for (QWindow *fenetre : QGuiApplication::allWindows())
            if (fenetre->parent() && fenetre->parent()->type() == Qt::ForeignWindow)
                return fenetre->accessibleRoot();
        return nullptr;
    }
};

QAccessibleInterface *decrireProgramme(const QString &, QObject *objet)
{
    return objet == qApp ? new ProgrammeAncre : nullptr;
}

} // namespace

FenetreAncree::FenetreAncree(QWindow *fenetre, QObject *parent) : QObject(parent), m_fenetre(fenetre)
{
    QAccessible::installFactory(decrireProgramme);
    qApp->installEventFilter(this);
    connect(qApp, &QGuiApplication::focusWindowChanged, this, [this](QWindow *active) {
        if (active && active == m_fenetre)
            prendreClavier();
    });
}

bool FenetreAncree::ancrer(WId hote)
{
    if (!x11::disponible() || (m_hote && m_hote->winId() == hote))
        return true;
    if (x11::taille(hote).isEmpty())
        return false;
    std::unique_ptr<QWindow> nouveau(QWindow::fromWinId(hote));
    if (!nouveau)
        return false;
    m_fenetre->setParent(nouveau.get());
    m_hote = std::move(nouveau);
    return true;
}

QRect FenetreAncree::place(const QMargins &marges) const
{
    const QSize hote = m_hote ? x11::taille(m_hote->winId()) : QSize();
    if (hote.isEmpty())
        return m_fenetre->geometry();
    return QRect({}, hote / m_fenetre->devicePixelRatio()).marginsRemoved(marges);
}

// Only what the host has: whoever types elsewhere goes on typing.
void FenetreAncree::prendreClavier()
{
    const WId actuel = x11::clavier();
    if (m_hote && actuel != m_fenetre->winId() && x11::contient(m_hote->winId(), actuel))
        x11::donnerClavier(m_fenetre->winId());
}

bool FenetreAncree::eventFilter(QObject *objet, QEvent *evenement)
{
    if (!m_hote || !objet->isWindowType())
        return false;
    auto *fenetre = static_cast<QWindow *>(objet);
    if (evenement->type() == QEvent::MouseButtonPress && fenetre == m_fenetre)
        prendreClavier();
    // Just before X11 hears of the owner. Without the host the dialog would end up behind it.
    if (evenement->type() == QEvent::Show && fenetre != m_fenetre && fenetre != m_hote.get() && !fenetre->parent() &&
        (!fenetre->transientParent() || fenetre->transientParent() == m_fenetre)) {
        fenetre->setTransientParent(m_hote.get());
        // Qt believes a docked window on the first screen, and puts its dialogs there.
        const QRect ici(m_fenetre->mapToGlobal(QPoint()), m_fenetre->size());
        if (fenetre->type() == Qt::Dialog && !ici.intersects(fenetre->geometry()))
            fenetre->setPosition(ici.center() - QRect({}, fenetre->size()).center());
    }
    return false;
}
