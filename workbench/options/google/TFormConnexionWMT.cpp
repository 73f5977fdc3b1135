#include "workbench/options/google/TFormConnexionWMT.h"

#include "collection/google/masquerSecrets.h"
#include "collection/google/servicesGoogle.h"
#include "displaykit/PanneauAttente.h"
#include "displaykit/browser/SessionWeb.h"
#include "displaykit/browser/moduleNavigateur.h"
#include "resources/texts/screens/TextesSearchConsole.h"
#include "runtime/TGestionnaireLogKRVV4.h"
#include "runtime/web/reglagesProxy.h"

#include <QLineEdit>
#include <QStackedLayout>
#include <QVBoxLayout>

namespace {

enum Face { NAVIGATEUR, ATTENTE };

void noter(const QString &texte)
{
    writeLog("TFormConnexionWMT." + masquerSecrets(texte), LOG_WebMasterTools);
}

QString adresseAccueil()
{
    return adresseSiteGoogle("/webmasters/tools/home");
}

// By scheme, host, port and path: any site can put these words into its own address.
bool estLaPage(const QUrl &page, const QString &adresse)
{
    return page.matches(QUrl(adresse), QUrl::RemoveQuery | QUrl::RemoveFragment | QUrl::StripTrailingSlash);
}

bool estUneDes(const QUrl &page, std::initializer_list<const char *> cheminsDesComptes)
{
    return std::ranges::any_of(cheminsDesComptes,
                               [&](const char *chemin) { return estLaPage(page, adresseComptesGoogle(chemin)); });
}

SessionWeb *creerSession()
{
    const auto creer = reinterpret_cast<decltype(&creerSessionWeb)>(fonctionDuNavigateur("creerSessionWeb"));
    return creer ? creer(LireReglagesProxy()) : nullptr;
}

QWidget *creerAttente()
{
    auto *attente = new PanneauAttente(TextesSearchConsole::verification());
    attente->setFixedSize(230, 62);
    auto *face = new QWidget;
    (new QVBoxLayout(face))->addWidget(attente, 0, Qt::AlignCenter);
    return face;
}

} // namespace

TFormConnexionWMT::TFormConnexionWMT(QWidget *hote)
    : QDialog(hote), edtUrl(new QLineEdit), m_session(creerSession()), m_faces(new QStackedLayout(this))
{
    setWindowTitle(TextesSearchConsole::fenetre());
    setMinimumSize(785, 571);
    tmrLoad.setSingleShot(true);
    connect(&tmrLoad, &QTimer::timeout, this, &QDialog::accept);
    connect(this, &QDialog::finished, &tmrLoad, &QTimer::stop);

    edtUrl->setReadOnly(true);
    edtUrl->setFocusPolicy(Qt::ClickFocus);
    edtUrl->setFixedHeight(30);
    auto *navigateur = new QWidget;
    auto *colonne = new QVBoxLayout(navigateur);
    colonne->setContentsMargins(0, 0, 0, 0);
    colonne->setSpacing(0);
    colonne->addWidget(edtUrl);
    m_faces->addWidget(navigateur);
    m_faces->addWidget(creerAttente());
    if (!m_session)
        return;
    colonne->addWidget(m_session->vue(), 1);

    m_session->adresseChangee = [this](const QUrl &adresse) {
        m_surAccueil = m_surAccueil && estLaPage(adresse, adresseAccueil());
        edtUrl->setText(masquerSecrets(adresse.toString(QUrl::FullyEncoded | QUrl::RemoveUserInfo)));
        edtUrl->setCursorPosition(0);
    };
    m_session->chargee = [this](const QUrl &adresse, const QString &erreur) { pageChargee(adresse, erreur); };
    m_session->cookieAjoute = [this](const QNetworkCookie &cookie) {
        m_cookies.ajouter(cookie);
        noter("Chromium1ResourceResponse : SetCookie = " + QString::fromLatin1(cookie.name()) + cookie.domain());
        verifierConnexion();
    };
    m_session->cookieRetire = [this](const QNetworkCookie &cookie) { m_cookies.retirer(cookie); };
    m_session->console = [](const QString &source, const QString &texte) {
        noter("Chromium1ConsoleMessage : " + source + " : " + texte);
    };
}

TFormConnexionWMT::~TFormConnexionWMT() = default;

void TFormConnexionWMT::Connecter()
{
    afficher(QUrl(adresseComptesGoogle("/signin/v2/identifier?continue=") + QUrl::toPercentEncoding(adresseAccueil())));
}

QString TFormConnexionWMT::Autoriser(const QString &adresse)
{
    m_codeToken.clear();
    afficher(QUrl(adresse));
    return std::exchange(m_codeToken, {});
}

void TFormConnexionWMT::afficher(const QUrl &adresse)
{
    const QWidget *principale = parentWidget();
    while (principale && principale->parentWidget())
        principale = principale->parentWidget();
    if (principale)
        setGeometry(principale->geometry().adjusted(10, 60, -10, 10));
    m_faces->setCurrentIndex(NAVIGATEUR);
    if (m_session) {
        m_session->charger(adresse);
        m_session->vue()->setFocus();
    } else {
        tmrLoad.start(300);
    }
    exec();
}

void TFormConnexionWMT::pageChargee(const QUrl &adresse, const QString &erreur)
{
    m_surAccueil = erreur.isEmpty() && estLaPage(adresse, adresseAccueil());
    const auto lireLogin = [&](const QString &element) {
        lire(adresse, "document.querySelector('" + element + "')?.textContent", "GetLogin",
             [this](const QString &login) {
                 if (login.isEmpty() || m_authentifie)
                     return;
                 m_login = login;
                 noter("Chromium1LoadEnd : Login = " + login);
                 verifierConnexion();
             });
    };
    if (!erreur.isEmpty()) {
        noter("Chromium1LoadError : errorStr = " + adresse.toString(QUrl::FullyEncoded) + " : " + erreur);
    } else if (estUneDes(adresse, {"/signin/v2/sl/pwd", "/signin/v2/challenge/pwd"})) {
        lireLogin("#profileIdentifier");
    } else if (estUneDes(adresse, {"/signin/v1/lookup"})) {
        lireLogin("#email-display");
    } else if (estUneDes(adresse, {"/o/oauth2/approval/v2/approvalnativeapp", "/o/oauth2/approval/v2"})) {
        lire(adresse, "document.querySelector('textarea')?.value", "RecupToken", [this](const QString &code) {
            m_codeToken = code;
            accept();
        });
    } else if (m_surAccueil) {
        verifierConnexion();
        noter(QString("Chromium1LoadEnd : DetectionFinLoginProcess ClientAuthentificate = %1  - Login = %2")
                  .arg(m_authentifie ? "true" : "false", m_login));
    }
}

// `suite` follows only where the page has that text. The script tells where it ran: another page may have come since.
void TFormConnexionWMT::lire(const QUrl &page, const QString &expression, const QString &etape,
                             std::function<void(const QString &)> suite)
{
    m_session->executer("[location.href, " + expression + "]", [=](const QVariant &valeur) {
        const QVariantList reponse = valeur.toList();
        const bool lu = estLaPage(page, reponse.value(0).toString()) && reponse.value(1).typeId() == QMetaType::QString;
        noter("Chromium1LoadEnd : " + etape + " ExecuteJavaScript " + (lu ? "OK" : "Error"));
        if (lu)
            suite(reponse[1].toString().remove(QChar(0)).trimmed());
    });
}

// Page, login and cookies come in any order.
void TFormConnexionWMT::verifierConnexion()
{
    if (m_authentifie || !m_surAccueil || m_login.isEmpty() || !m_cookies.connecte() || !isVisible())
        return;
    m_authentifie = true;
    noter("Chromium1ResourceResponse : Test ClientAuthentificate OK");
    m_faces->setCurrentIndex(ATTENTE);
    tmrLoad.start(attenteConnexion);
}
