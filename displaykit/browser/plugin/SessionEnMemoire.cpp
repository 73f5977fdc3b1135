#include "displaykit/browser/SessionWeb.h"
#include "runtime/web/agentNavigateur.h"

#include <QNetworkCookie>
#include <QNetworkProxy>
#include <QPointer>
#include <QWebEngineCookieStore>
#include <QWebEngineLoadingInfo>
#include <QWebEngineProfile>
#include <QWebEngineScript>
#include <QWebEngineSettings>
#include <QWebEngineView>

namespace {

// The engine knows no proxy but the application's.
class ProxyImpose
{
public:
    explicit ProxyImpose(const ParametresProxy &proxy) { QNetworkProxy::setApplicationProxy(convertir(proxy)); }
    ~ProxyImpose() { QNetworkProxy::setApplicationProxy(m_avant); }

private:
    // Read as libcurl reads it, which serves every other request: the host may bring a scheme and a port.
    static QNetworkProxy convertir(const ParametresProxy &proxy)
    {
        if (proxy.hote.isEmpty())
            return QNetworkProxy::NoProxy;
        const QUrl adresse(proxy.hote.contains("://") ? proxy.hote : "http://" + proxy.hote);
        const quint16 port = proxy.port.toUShort();
        return {adresse.scheme().startsWith("socks") ? QNetworkProxy::Socks5Proxy : QNetworkProxy::HttpProxy,
                adresse.host(), quint16(adresse.port(port ? port : 1080)), proxy.utilisateur, proxy.motDePasse};
    }

    const QNetworkProxy m_avant = QNetworkProxy::applicationProxy();
};

class PageDeSession : public QWebEnginePage
{
public:
    PageDeSession(QWebEngineProfile &profil, SessionWeb &session) : QWebEnginePage(&profil), m_session(session) {}

protected:
    bool acceptNavigationRequest(const QUrl &adresse, NavigationType, bool) override
    {
        return adresse.scheme() == "https" || adresse.scheme() == "http";
    }
    void javaScriptConsoleMessage(JavaScriptConsoleMessageLevel, const QString &texte, int,
                                  const QString &source) override
    {
        m_session.console(source, texte);
    }

private:
    SessionWeb &m_session;
};

class SessionEnMemoire : public SessionWeb
{
public:
    explicit SessionEnMemoire(const ParametresProxy &proxy) : m_proxy(proxy), m_page(m_profil, *this)
    {
        m_profil.setHttpUserAgent(AGENT_NAVIGATEUR);
        m_page.settings()->setUnknownUrlSchemePolicy(QWebEngineSettings::DisallowUnknownUrlSchemes);
        m_vue.setPage(&m_page);
        m_vue.setContextMenuPolicy(Qt::NoContextMenu);
        m_vue.setAcceptDrops(false);

        const QWebEngineCookieStore *cookies = m_profil.cookieStore();
        QObject::connect(cookies, &QWebEngineCookieStore::cookieAdded, &m_ecoute,
                         [this](const QNetworkCookie &cookie) { cookieAjoute(cookie); });
        QObject::connect(cookies, &QWebEngineCookieStore::cookieRemoved, &m_ecoute,
                         [this](const QNetworkCookie &cookie) { cookieRetire(cookie); });
        QObject::connect(&m_page, &QWebEnginePage::urlChanged, &m_ecoute,
                         [this](const QUrl &adresse) { adresseChangee(adresse); });
        QObject::connect(&m_page, &QWebEnginePage::loadingChanged, &m_ecoute,
                         [this](const QWebEngineLoadingInfo &etat) { suivre(etat); });
    }

    QWidget *vue() override { return &m_vue; }
    void charger(const QUrl &adresse) override { m_page.load(adresse); }

    void executer(const QString &script, std::function<void(const QVariant &)> suite) override
    {
        // A page that goes answers what is still open.
        m_page.runJavaScript(script, QWebEngineScript::ApplicationWorld,
                             [suite, ecoute = QPointer(&m_ecoute)](const QVariant &valeur) {
                                 if (ecoute)
                                     suite(valeur);
                             });
    }

private:
    void suivre(const QWebEngineLoadingInfo &etat)
    {
        if (etat.status() == QWebEngineLoadingInfo::LoadSucceededStatus)
            chargee(m_page.url(), {});
        else if (etat.status() == QWebEngineLoadingInfo::LoadFailedStatus)
            chargee(etat.url(), QString("(%1) %2").arg(etat.errorCode()).arg(etat.errorString()));
    }

    const ProxyImpose m_proxy;
    QWebEngineProfile m_profil; // without a name it keeps nothing on disk; a download that nobody accepts is dropped
    PageDeSession m_page;
    QWebEngineView m_vue;
    QObject m_ecoute; // the first to go
};

} // namespace

SessionWeb *creerSessionWeb(const ParametresProxy &proxy)
{
    return new SessionEnMemoire(proxy);
}
