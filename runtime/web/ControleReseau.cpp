#include "runtime/web/ControleReseau.h"

#include "resources/texts/screens/TextesReseau.h"
#include "runtime/web/adressesPrivees.h"

#include <QRandomGenerator>
#include <QThread>
#include <QUrl>

#include <curl/curl.h>

static constexpr int DUREE_NOM = 1000, DUREE_CERTIFICAT = 4000, DUREE_PAGE = 8000; // milliseconds

QString EtatReseau::raison() const
{
    switch (voie) {
    case Libre:
        return {};
    case Prise:
        return TextesReseau::reseauPris();
    case Muette:
        return TextesReseau::sansReseau();
    case ProxyMuet:
        return TextesReseau::proxyMuet();
    case ProxyRefuse:
        return TextesReseau::proxyRefuse();
    }
    return {};
}

static bool estPrivee(const QString &adresse)
{
    return adresseEcritePrivee(adresse.toUtf8().constData());
}

static QString nomInvente()
{
    QString nom;
    for (int i = 0; i < 16; ++i)
        nom += QChar(ushort('a' + QRandomGenerator::global()->bounded(26)));
    return "http://www." + nom + ".com./"; // with the last dot no company name is tried after it
}

// ---- One question under way

// It lives in what its requests call.
class ControleReseau::Enquete : public std::enable_shared_from_this<Enquete>
{
public:
    Enquete(ControleReseau &controle, RequetesWeb &requetes, const ParametresProxy &proxy, const Question &question,
            Suite suite)
        : m_controle(controle), m_requetes(requetes), m_proxy(proxy), m_question(question), m_suite(std::move(suite))
    {
        for (const QStringList &liste : {controle.m_connus, question.connus})
            for (const QString &adresse : liste)
                if (adresse.startsWith("https://", Qt::CaseInsensitive) && !estPrivee(adresse))
                    m_connus += adresse;
        m_connus.removeDuplicates();
    }

    // `connue`: a free way; only the site's own address is in question then.
    void commencer(const std::optional<EtatReseau> &connue)
    {
        m_etat.date = Instant::clock::now();
        if (connue) {
            m_etat = *connue;
            m_etat.parLeSite = false;
        }
        m_libre = connue || m_question.nomsSeuls;
        if (m_proxy.hote.isEmpty()) { // else the proxy looks names up
            // A stream of new names would look like a virus to whoever watches the company's network. So all questions
            // share one, save where nothing but names can tell: the name server may still remember its answer.
            static const QString commun = nomInvente();
            if (!connue)
                chercherNom(m_question.nomsSeuls ? nomInvente() : commun, m_etat.adresses);
            if (!m_question.site.isEmpty() && (!connue || !m_etat.adresses.isEmpty()))
                chercherNom(m_question.site, m_adressesDuSite);
        }
        if (!m_libre)
            demanderCertificats();
        conclure();
    }

private:
    bool parProxy() const { return !m_proxy.hote.isEmpty(); }

    void demander(RequeteWeb requete, int &reste, std::function<void(RequetesWeb::Poignee, const ReponseWeb &)> recue)
    {
        const RequetesWeb::Poignee poignee = requete.poignee();
        ++reste;
        m_enVol += poignee;
        m_requetes.demander(std::move(requete),
                            [moi = shared_from_this(), poignee, &reste, recue = std::move(recue)](ReponseWeb &&r) {
                                --reste;
                                moi->m_enVol.removeOne(poignee);
                                recue(poignee, r);
                                moi->conclure();
                            });
        curl_easy_setopt(poignee, CURLOPT_FRESH_CONNECT, 1L);
        curl_easy_setopt(poignee, CURLOPT_DNS_CACHE_TIMEOUT, 0L);
    }

    // Only the address is wanted: no connection is made.
    void chercherNom(const QString &adresse, QSet<QString> &trouvees)
    {
        RequeteWeb requete(adresse);
        requete.duree(DUREE_NOM);
        const curl_opensocket_callback noter = [](void *liste, curlsocktype, curl_sockaddr *pair) {
            static_cast<QSet<QString> *>(liste)->insert(QHostAddress(&pair->addr).toString());
            return curl_socket_t(CURL_SOCKET_BAD);
        };
        curl_easy_setopt(requete.poignee(), CURLOPT_OPENSOCKETFUNCTION, noter);
        curl_easy_setopt(requete.poignee(), CURLOPT_OPENSOCKETDATA, &trouvees);
        demander(std::move(requete), m_noms, [](RequetesWeb::Poignee, const ReponseWeb &) {});
    }

    // A site of https tells by itself. The others are asked when it doesn't.
    void demanderCertificats()
    {
        if (!m_question.site.isEmpty())
            demanderCertificat(m_question.site, true);
        if (!m_question.site.startsWith("https://", Qt::CaseInsensitive))
            demanderAuxConnus();
    }

    void demanderAuxConnus()
    {
        if (std::exchange(m_connusDemandes, true))
            return;
        for (const QString &connu : std::as_const(m_connus))
            demanderCertificat(connu, false);
    }

    void demanderCertificat(const QString &adresse, bool duSite)
    {
        QUrl url(adresse);
        if (url.scheme() != "https") {
            url.setScheme("https");
            url.setPort(-1);
        }
        RequeteWeb requete(url.toString(QUrl::FullyEncoded));
        requete.proxy(m_proxy).certificats(false).duree(DUREE_CERTIFICAT);
        curl_easy_setopt(requete.poignee(), CURLOPT_SSL_VERIFYHOST, 2L);
        curl_easy_setopt(requete.poignee(), CURLOPT_CONNECT_ONLY, 1L);
        demander(std::move(requete), duSite ? m_certificatsDuSite : m_certificats,
                 [this, duSite](RequetesWeb::Poignee poignee, const ReponseWeb &reponse) {
                     if (reponse.erreur.isEmpty()) {
                         m_etat.parLeSite |= duSite;
                         m_libre |= !reponse.privee; // a server of the house tells only for itself
                         return;
                     }
                     if (parProxy())
                         noterProxy(poignee);
                     if (duSite)
                         demanderAuxConnus();
                 });
    }

    void noterProxy(RequetesWeb::Poignee poignee)
    {
        long statut = 0;
        curl_easy_getinfo(poignee, CURLINFO_HTTP_CONNECTCODE, &statut);
        if (statut == 407)
            m_etat.voie = EtatReseau::ProxyRefuse;
        else if (statut == 0)
            m_etat.voie = EtatReseau::ProxyMuet;
        else
            m_httpsInterdit |= statut >= 400 && !vientDuProxy(int(statut));
    }

    // Where nobody shows a certificate: does anybody answer at all? A proxy that forbids https would answer for
    // everybody, but one on this machine hands on what a hotel says. A site of the house is believed all the same.
    void demanderEnClair()
    {
        if (std::exchange(m_enClairDemande, true))
            return;
        if (!m_question.site.isEmpty())
            demanderEnClair(m_question.site, [this](const ReponseWeb &reponse) {
                m_etat.siteRepond = true;
                m_sitePrive = reponse.privee;
            });
        if (!m_httpsInterdit)
            for (const QString &connu : std::as_const(m_connus))
                demanderEnClair("http://" + QUrl(connu).host() + '/',
                                [this](const ReponseWeb &) { m_connuRepond = true; });
    }

    void demanderEnClair(const QString &adresse, const std::function<void(const ReponseWeb &)> &repondu)
    {
        RequeteWeb requete(adresse);
        requete.proxy(m_proxy).certificats(false).redirections(0).duree(DUREE_PAGE);
        requete.corpsSi([](const ReponseWeb &) { return false; });
        demander(std::move(requete), m_enClair, [this, repondu](RequetesWeb::Poignee, const ReponseWeb &reponse) {
            if (reponse.statut != 0 && !(parProxy() && vientDuProxy(reponse.statut)))
                repondu(reponse);
        });
    }

    void conclure()
    {
        if (!m_suite || m_noms > 0)
            return;
        const bool adresseDuReseau = m_adressesDuSite.intersects(m_etat.adresses);
        if (m_libre && (m_etat.parLeSite || !adresseDuReseau)) {
            m_etat.voie = EtatReseau::Libre;
        } else if (m_etat.parLeSite) {
            m_etat.voie = EtatReseau::Muette;
            m_etat.siteRepond = true;
        } else if (m_certificats > 0 || m_certificatsDuSite > 0) {
            return;
        } else if (adresseDuReseau) {
            m_etat.voie = EtatReseau::Prise;
        } else if (m_etat.voie == EtatReseau::Muette) {
            demanderEnClair();
            if (m_enClair > 0)
                return;
            if (m_connuRepond && !m_sitePrive)
                m_etat.voie = EtatReseau::Prise;
            else if (m_connus.isEmpty() && m_question.site.isEmpty()) // nobody can tell
                m_etat.siteRepond = true;
        }
        const Suite suite = std::exchange(m_suite, {});
        for (const RequetesWeb::Poignee poignee : std::exchange(m_enVol, {}))
            m_requetes.abandonner(poignee);
        if (m_libre && !m_question.nomsSeuls)
            m_controle.retenir(m_proxy, m_etat);
        suite(m_etat);
    }

    ControleReseau &m_controle;
    RequetesWeb &m_requetes;
    const ParametresProxy m_proxy;
    const Question m_question;
    Suite m_suite;
    QStringList m_connus;

    EtatReseau m_etat;
    QSet<QString> m_adressesDuSite;
    QList<RequetesWeb::Poignee> m_enVol;
    int m_noms = 0, m_certificats = 0, m_certificatsDuSite = 0, m_enClair = 0; // requests under way
    bool m_connusDemandes = false, m_enClairDemande = false;
    bool m_httpsInterdit = false; // by the proxy
    bool m_libre = false, m_sitePrive = false, m_connuRepond = false;
};

// ---- What all share

void ControleReseau::demander(RequetesWeb &requetes, const ParametresProxy &proxy, const Question &question,
                              Suite suite)
{
    if (!question.site.isEmpty() && estPrivee(question.site)) // no name server and no gateway is asked for it
        return suite({.siteRepond = true, .date = Instant::clock::now()});
    std::optional<EtatReseau> connue;
    if (question.depuis != Instant()) {
        const QMutexLocker garde(&m_verrou);
        if (m_libre.date >= question.depuis && m_proxy == proxy)
            connue = m_libre;
    }
    std::make_shared<Enquete>(*this, requetes, proxy, question, std::move(suite))->commencer(connue);
}

EtatReseau ControleReseau::attendre(const ParametresProxy &proxy, const Question &question)
{
    EtatReseau etat;
    bool connu = false;
    RequetesWeb requetes;
    demander(requetes, proxy, question, [&](const EtatReseau &recu) {
        etat = recu;
        connu = true;
    });
    while (!connu && !QThread::currentThread()->isInterruptionRequested()) {
        requetes.attendre(50);
        requetes.avancer();
    }
    return etat;
}

void ControleReseau::retenir(const ParametresProxy &proxy, const EtatReseau &etat)
{
    const QMutexLocker garde(&m_verrou);
    m_proxy = proxy;
    m_libre = etat;
    m_libre.voie = EtatReseau::Libre; // whatever the site's own address is
}
