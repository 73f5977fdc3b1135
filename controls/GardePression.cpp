#include "controls/GardePression.h"

#include "platform/docking/x11.h"

#include <QAbstractButton>
#include <QGuiApplication>
#include <QMouseEvent>
#include <QStyleHints>

static const char UNE_FOIS[] = "agirUneFois";

void GardePression::agirUneFois(QWidget *controle, bool oui)
{
    controle->setProperty(UNE_FOIS, oui);
}

// Check boxes and arrows answer each press, those of the toolkit's file chooser too.
static bool agitUneFois(const QWidget *cible)
{
    if (const QVariant choix = cible->property(UNE_FOIS); choix.isValid())
        return choix.toBool();
    const auto *bouton = qobject_cast<const QAbstractButton *>(cible);
    static const QStringList fleches{"toParentButton", "backButton", "forwardButton"};
    return bouton && !bouton->isCheckable() && !bouton->autoRepeat() && !fleches.contains(bouton->objectName());
}

static bool seSuivent(quint32 avant, quint32 apres, const QPoint &ecart)
{
    const QStyleHints *usages = QGuiApplication::styleHints();
    return avant && apres - avant < quint32(usages->mouseDoubleClickInterval()) &&
           std::max(std::abs(ecart.x()), std::abs(ecart.y())) <= usages->mouseDoubleClickDistance();
}

bool GardePression::estSeconde(const QWidget *cible, const QPoint &place, quint32 heure) const
{
    const x11::Pression suite = x11::dernierePression();
    if (suite.heure != m_heure && seSuivent(suite.heure, heure, place - suite.place))
        return true; // the first one went to another program, which brought this one up
    return seSuivent(m_heure, heure, place - m_place) && (cible != m_cible || agitUneFois(cible));
}

bool GardePression::ecarter(const QObject *receveur, const QEvent &evenement)
{
    if (!receveur->isWidgetType() || !evenement.spontaneous())
        return false;
    switch (evenement.type()) {
    case QEvent::KeyPress:
        x11::noterAction(quint32(static_cast<const QKeyEvent &>(evenement).timestamp()));
        return false;
    case QEvent::MouseMove:
        // The release is lost where the pressed window has gone and another program's lies beneath.
        m_ecartee = m_ecartee && static_cast<const QMouseEvent &>(evenement).buttons();
        return m_ecartee;
    case QEvent::MouseButtonRelease:
        return std::exchange(m_ecartee, false);
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonDblClick:
        break;
    default:
        return false;
    }
    const auto &souris = static_cast<const QMouseEvent &>(evenement);
    const auto *cible = static_cast<const QWidget *>(receveur);
    const QPoint place = souris.globalPosition().toPoint();
    const auto heure = quint32(souris.timestamp());
    // A press that closes a list comes once more, for what lies under the list.
    if (heure != m_heure)
        m_ecartee = estSeconde(cible, place, heure);
    if (!m_ecartee)
        m_cible = cible;
    m_heure = heure;
    m_place = place;
    x11::noterPression({heure, place});
    return m_ecartee;
}
