#pragma once

#include "collection/google/console/TGCGestionaireCookie.h"

#include <QDialog>
#include <QTimer>

#include <memory>

class QLineEdit;
class QStackedLayout;
class SessionWeb;

// The embedded browser in which the user signs in to Google, and then approves the suite. Each window starts without
// any cookie and leaves none behind. It watches the pages go by and closes when a step is done; what was caught stays
// when the user closes it. It never reads a password.
class TFormConnexionWMT : public QDialog
{
    Q_OBJECT
public:
    // Over the main window of `hote`.
    explicit TFormConnexionWMT(QWidget *hote);
    ~TFormConnexionWMT() override;

    // Both return when the window has closed.
    void Connecter();
    // Gives the approval code; empty when none came.
    QString Autoriser(const QString &adresse);

    bool authentifie() const { return m_authentifie; }
    QString login() const { return m_login; }
    QString GetCookies() const { return m_cookies.versTexte(); }

    // Between the recognised sign-in and the window's end, in milliseconds: Google goes on setting cookies.
    static inline int attenteConnexion = 7000;

    QLineEdit *const edtUrl;

private:
    void afficher(const QUrl &adresse);
    void pageChargee(const QUrl &adresse, const QString &erreur);
    void lire(const QUrl &page, const QString &expression, const QString &etape,
              std::function<void(const QString &)> suite);
    void verifierConnexion();

    std::unique_ptr<SessionWeb> m_session;
    QStackedLayout *const m_faces; // the browser, or the wait
    QTimer tmrLoad;
    TGCGestionaireCookie m_cookies;
    QString m_login, m_codeToken;
    bool m_surAccueil = false, m_authentifie = false;
};
