/*
 * Watches the whole program's events and calls m_dire only when the answer to "is there something
 * to store?" changes. Input or a hidden popup leads to a check, which repeats every second while
 * something is unsaved.
 */
#include "moduleshell/GuetSaisie.h"

#include "displaykit/TPilePopups.h"
#include "displaykit/TpopUpModelGenerique.h"

#include <QCoreApplication>
#include <QEvent>

static constexpr int REPOS = 200, RELECTURE = 1000; // after the user's last key or click; while something is stored

GuetSaisie::GuetSaisie(std::function<void(bool)> dire, QObject *parent) : QObject(parent), m_dire(std::move(dire))
{
    m_pause.setSingleShot(true);
    m_pause.callOnTimeout(this, &GuetSaisie::regarder);
    qApp->installEventFilter(this);
}

bool GuetSaisie::eventFilter(QObject *objet, QEvent *evenement)
{
    const auto type = evenement->type();
    // Each start resets the pause, so fast typing leads to one check. Even a pause of 0 waits for
    // the event loop, so that the popup has handled the event that this filter sees first.
    if (type == QEvent::KeyRelease || type == QEvent::MouseButtonRelease || type == QEvent::Drop)
        m_pause.start(m_dit ? REPOS : 0); // after the first he may close the tab at once
    else if (type == QEvent::Hide && m_dit && qobject_cast<TpopUpModelGenerique *>(objet))
        regarder();
    return false;
}

void GuetSaisie::regarder()
{
    const bool aEnregistrer = TPilePopups::instance().aEnregistrer();
    if (std::exchange(m_dit, aEnregistrer) != aEnregistrer)
        m_dire(aEnregistrer);
    if (aEnregistrer)
        m_pause.start(RELECTURE);
}
