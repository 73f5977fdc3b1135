#include "workbench/window/PlaceFenetre.h"

#include "controls/UZeltoCommun.h"

#include <QEvent>
#include <QGuiApplication>
#include <QScreen>

static constexpr int REPOS = 400;        // ms
static constexpr QSize ETEINT(200, 200); // what is left of a screen that is off has less

PlaceFenetre::PlaceFenetre(QWidget *fenetre, const QSize &moindre)
    : QObject(fenetre), m_fenetre(fenetre), m_moindre(moindre), m_propre({}, moindre)
{
    const QRect libre = fenetre->screen()->availableGeometry();
    m_propre.moveCenter(libre.center());
    tenir();
    m_libre = libre;
    m_repos.setSingleShot(true);
    m_repos.setInterval(REPOS);
    connect(&m_repos, &QTimer::timeout, this, &PlaceFenetre::tenir);
    fenetre->installEventFilter(this);
    const auto suivre = [this](const QScreen *ecran) {
        connect(ecran, &QScreen::availableGeometryChanged, this, &PlaceFenetre::ecransChanges);
    };
    std::ranges::for_each(QGuiApplication::screens(), suivre);
    connect(qApp, &QGuiApplication::screenAdded, this, suivre);
    connect(qApp, &QGuiApplication::screenAdded, this, &PlaceFenetre::ecransChanges);
    connect(qApp, &QGuiApplication::screenRemoved, this, &PlaceFenetre::ecransChanges);
}

void PlaceFenetre::ecransChanges()
{
    m_ecransChanges = true;
    m_repos.start();
}

bool PlaceFenetre::eventFilter(QObject *, QEvent *evenement)
{
    if (evenement->type() == QEvent::Move || evenement->type() == QEvent::Resize ||
        evenement->type() == QEvent::WindowStateChange)
        m_repos.start();
    return false;
}

void PlaceFenetre::tenir()
{
    const QRect ici = m_fenetre->geometry();
    const QRect libre = ecranSous((m_ecransChanges ? m_propre : ici).center(), m_fenetre);
    if (libre.width() < ETEINT.width() || libre.height() < ETEINT.height())
        return;
    const QSize moindre = m_moindre.boundedTo(libre.size());
    if (moindre != m_fenetre->minimumSize()) {
        m_fenetre->setMinimumSize(moindre);
        if (m_fenetre->isMaximized()) { // anew: openbox kept it to its former least size, beyond the edge
            m_fenetre->setWindowState(m_fenetre->windowState() & ~Qt::WindowMaximized);
            m_fenetre->setWindowState(m_fenetre->windowState() | Qt::WindowMaximized);
        }
    }
    if (m_fenetre->isMaximized() || m_fenetre->isMinimized() || (!m_ecransChanges && ici == m_tenue))
        return;
    QRect place = ici;
    if (m_ecransChanges) {
        place = {m_propre.topLeft(), m_propre.size().boundedTo(libre.size())};
        if (libre != m_libre) { // he may have put it partly beyond the edge himself
            const QRect coins(libre.topLeft(), libre.size() - place.size() + QSize(1, 1));
            place.moveTo(std::clamp(place.x(), coins.left(), coins.right()),
                         std::clamp(place.y(), coins.top(), coins.bottom()));
        }
    } else { // the user did it
        m_propre.moveTopLeft(ici.topLeft());
        if (ici.size() != m_tenue.size())
            m_propre.setSize(ici.size());
        if (libre != m_libre) // and took it to another screen
            place.setSize(m_propre.size().boundedTo(libre.size()));
        m_libre = libre;
    }
    m_ecransChanges = false;
    m_fenetre->move(place.topLeft() + QPoint(1, 0)); // icewm may have moved it without a word: then Qt would do nothing
    m_fenetre->setGeometry(place);
    m_tenue = m_fenetre->geometry();
}
