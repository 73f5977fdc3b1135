#pragma once

#include <QEvent>
#include <QPoint>
#include <QPointer>
#include <QWidget>

// Many people double-click everything. The second press was aimed at what stood there before the first one: where that
// brought up something else, in this program or in another one of the suite, it reaches nobody. A button acts once.
class GardePression
{
public:
    // True for such a press, and for all up to its release. It is asked at the widget; by then the program's event
    // filters have seen the event at the window.
    bool ecarter(const QObject *receveur, const QEvent &evenement);

    // Where the kind of the control doesn't tell it: a link acts once, too, and "next page" is pressed quickly.
    static void agirUneFois(QWidget *controle, bool oui = true);

private:
    bool estSeconde(const QWidget *cible, const QPoint &place, quint32 heure) const;

    QPointer<const QWidget> m_cible;
    QPoint m_place;
    quint32 m_heure = 0; // of the last press, by the clock of the window system
    bool m_ecartee = false;
};
