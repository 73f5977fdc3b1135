#include "taskserver/TBack_RetourZoneNotification.h"

#include "charts/couleurs.h"
#include "controls/iconeSuite.h"
#include "displaykit/TthreadCalculDeporter.h"
#include "platform/Erreur.h"
#include "platform/docking/x11.h"
#include "platform/programme.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesZoneNotification.h"
#include "runtime/TGestionnaireLogKRVV4.h"
#include "runtime/text/TexteOutils.h"
#include "taskserver/TFormback.h"
#include "taskserver/queue/nomsTaches.h"

#include <QApplication>
#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusPendingCall>

TBack_RetourZoneNotification::TBack_RetourZoneNotification(TFormback &back) : m_back(back)
{
    preparerMenu();
    m_icone.setContextMenu(&m_menu);
    connect(&m_icone, &QSystemTrayIcon::activated, this, [this](QSystemTrayIcon::ActivationReason raison) {
        // Some trays tell of each click alone.
        const bool second = m_dernierClic.isValid() && !m_dernierClic.hasExpired(QApplication::doubleClickInterval());
        if (raison == QSystemTrayIcon::DoubleClick || (raison == QSystemTrayIcon::Trigger && second)) {
            m_dernierClic.invalidate();
            m_menu.actions().first()->trigger();
        } else if (raison == QSystemTrayIcon::Trigger) {
            m_dernierClic.start();
        }
    });
    connect(&back.alertes, &TGestionMessageAlerteKRV::change, this, &TBack_RetourZoneNotification::ecrireBulle);
    connect(&back.alertes, &TGestionMessageAlerteKRV::aNotifier, this, &TBack_RetourZoneNotification::notifier);
    connect(&back, &TFormback::baseAbsente, this, [this](const QString &texte) {
        m_panneBase = texte.section('\n', 0, 0);
        ecrireBulle();
    });
    ecrireBulle();
}

void TBack_RetourZoneNotification::montrer()
{
    m_icone.show();
}

void TBack_RetourZoneNotification::preparerMenu()
{
    m_menu.addAction(TextesZoneNotification::ouvrir(), this, [] {
        try {
            lancerProgramme("Korvel4");
        } catch (const Erreur &erreur) {
            writeLog("TBack_RetourZoneNotification.ouvrir -> Except " + erreur.texte());
        }
    });
    m_gestionnaire = m_menu.addAction(TextesZoneNotification::gestionnaire(), this, [this] {
        x11::noterAction(); // a click on the tray is none in the suite
        m_back.ouvrirGestionnaire();
    });
    m_gestionnaire->setEnabled(false);
    m_notifications = m_menu.addAction(TextesZoneNotification::notifications());
    m_notifications->setCheckable(true);
    m_notifications->setChecked(true);
    connect(m_notifications, &QAction::triggered, this, &TBack_RetourZoneNotification::changerNotifications);
    m_menu.addAction(TextesZoneNotification::console(), this, [this] {
        x11::noterAction();
        m_back.ouvrirConsole();
    });
    m_menu.addAction(TextesZoneNotification::quitter(), qApp, &QCoreApplication::quit);
}

static const QString NOTIFICATIONS = "notifiactions_KRV"; // as stored

void TBack_RetourZoneNotification::lireNotifications()
{
    m_notifications->setChecked(m_back.params->GetParam(NOTIFICATIONS) != "0");
}

void TBack_RetourZoneNotification::changerNotifications(bool actives)
{
    if (const auto params = m_back.params)
        TthreadCalculDeporter::lancer(
            this, [params, actives] { params->SetParam(NOTIFICATIONS, actives ? "1" : "0", true); });
}

void TBack_RetourZoneNotification::ecrireBulle()
{
    QStringList lignes{"Korvel"};
    if (!m_panneBase.isEmpty())
        lignes += m_panneBase;
    if (const qint64 vitesse = m_back.alertes.vitesse() / 1024)
        lignes += remplir(TextesZoneNotification::vitesse(), {{"VITESSE", vitesse}});
    const auto connus = std::exchange(m_noms, {}); // an ended task may have another name the next time
    for (const auto &tache : m_back.alertes.taches()) {
        const std::pair cle(tache.ids.projet, tache.ids.profil);
        m_noms[cle] = connus.value(cle);
        if (!connus.contains(cle)) { // asked for once
            nommer(tache.ids, [this, cle](const QString &nom) {
                m_noms[cle] = nom;
                ecrireBulle();
            });
        }
        if (!m_noms[cle].isEmpty())
            lignes += remplir(TextesZoneNotification::tache(), {{"NOM", m_noms[cle]}, {"PRC", tache.pourcent}});
    }
    m_icone.setToolTip(lignes.join('\n'));
    const QColor pastille = !m_panneBase.isEmpty() ? Couleur::Erreur : m_noms.empty() ? QColor() : Couleur::Succes;
    if (m_icone.icon().isNull() || pastille != m_pastille)
        m_icone.setIcon(iconeSuite(pastille));
    m_pastille = pastille;
}

void TBack_RetourZoneNotification::notifier(const IdsRapport &ids, int etat)
{
    nommer(ids, [this, etat](const QString &nom) {
        if (etat == TGestionMessageAlerteKRV::SANS_CREDITS)
            return annoncer(remplir(TextesZoneNotification::sansCredits(), {{"NOM", nom}}));
        const bool fin = etat == TGestionMessageAlerteKRV::FINIE;
        const QString texte =
            QStringList{fin ? TexteMenuPrincipal::fin() : TexteMenuPrincipal::incident(),
                        fin ? TexteMenuPrincipal::deLExecution() : TexteMenuPrincipal::lorsDeLExecution(), nom}
                .join(' ');
        annoncer(texte, fin ? QSystemTrayIcon::Information : QSystemTrayIcon::Warning);
    });
}

// The icon's own messages need a tray.
static void notifierBureau(const QString &texte, QSystemTrayIcon::MessageIcon icone)
{
    QDBusMessage appel = QDBusMessage::createMethodCall(
        "org.freedesktop.Notifications", "/org/freedesktop/Notifications", "org.freedesktop.Notifications", "Notify");
    const QString image = icone == QSystemTrayIcon::Warning ? "dialog-warning" : "dialog-information";
    appel << "Korvel" << 0U << image << "Korvel" << texte << QStringList() << QVariantMap() << -1;
    QDBusConnection::sessionBus().asyncCall(appel);
}

void TBack_RetourZoneNotification::annoncer(const QString &texte, QSystemTrayIcon::MessageIcon icone)
{
    emit notification(texte);
    if (!m_notifications->isChecked())
        return;
    // A desktop may read tags in it, and it may hold a server's words.
    const QString mots = sansBalises(texte);
    if (QSystemTrayIcon::isSystemTrayAvailable())
        m_icone.showMessage("Korvel", mots, icone);
    else
        notifierBureau(mots, icone);
}

void TBack_RetourZoneNotification::nommer(const IdsRapport &ids, const std::function<void(const QString &)> &suite)
{
    TthreadCalculDeporter::lancer<QString>(
        this,
        [base = m_back.base, ids] {
            try {
                return base ? nomTache(*base, ids) : nomTacheServeur(ids.profil);
            } catch (const Erreur &) {
                return QString();
            }
        },
        suite);
}
