#pragma once

#include "taskserver/TGestionMessageAlerteKRV.h"

#include <QElapsedTimer>
#include <QHash>
#include <QMenu>
#include <QSystemTrayIcon>

#include <functional>

class TFormback;

// The task server's tray icon: menu, tasks as its tooltip, notifications. On a desktop without a tray the task window
// has the menu, and the desktop shows the notifications.
class TBack_RetourZoneNotification : public QObject
{
    Q_OBJECT
public:
    explicit TBack_RetourZoneNotification(TFormback &back);

    // The icon comes as soon as a tray takes it.
    void montrer();
    // Once the parameters can be read.
    void lireNotifications();
    // Once there is a task window.
    void permettreGestionnaire() { m_gestionnaire->setEnabled(true); }

    // A notification; plain text.
    void annoncer(const QString &texte, QSystemTrayIcon::MessageIcon icone = QSystemTrayIcon::Warning);

    QMenu &menu() { return m_menu; }
    QString bulle() const { return m_icone.toolTip(); }

signals:
    void notification(const QString &texte); // also shown, unless they are switched off

private:
    void preparerMenu();
    void changerNotifications(bool actives);
    void ecrireBulle();
    void notifier(const IdsRapport &ids, int etat);
    // Calls `suite` later with the task's name.
    void nommer(const IdsRapport &ids, const std::function<void(const QString &)> &suite);

    TFormback &m_back;
    QMenu m_menu;
    QAction *m_gestionnaire, *m_notifications;
    QSystemTrayIcon m_icone;
    QElapsedTimer m_dernierClic;
    QColor m_pastille; // on the icon: green while a task runs, red while the database can store nothing
    QHash<std::pair<int, int>, QString> m_noms;
    QString m_panneBase;
};
