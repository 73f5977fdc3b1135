#include "runtime/web/RequetesWeb.h"

#include "platform/Erreur.h"

#include <curl/curl.h>

CookiesWeb::CookiesWeb() : m_partage(curl_share_init())
{
    curl_share_setopt(m_partage, CURLSHOPT_SHARE, CURL_LOCK_DATA_COOKIE);
}

CookiesWeb::~CookiesWeb()
{
    curl_share_cleanup(m_partage);
}

void CookiesWeb::joindre(RequeteWeb &requete) const
{
    curl_easy_setopt(requete.poignee(), CURLOPT_SHARE, m_partage);
    curl_easy_setopt(requete.poignee(), CURLOPT_COOKIEFILE, "");
}

RequetesWeb::RequetesWeb() : m_multi(curl_multi_init())
{
    if (!m_multi)
        throw Erreur("libcurl ne démarre pas");
}

RequetesWeb::~RequetesWeb()
{
    abandonnerTout();
    curl_multi_cleanup(m_multi);
}

RequetesWeb::Poignee RequetesWeb::demander(RequeteWeb requete, Suite suite)
{
    const Poignee poignee = requete.poignee();
    m_enCours.emplace(poignee, EnCours{std::move(requete), std::move(suite)});
    curl_multi_add_handle(m_multi, poignee);
    return poignee;
}

void RequetesWeb::abandonner(Poignee requete)
{
    curl_multi_remove_handle(m_multi, requete);
    m_enCours.erase(requete);
}

void RequetesWeb::abandonnerTout()
{
    while (!m_enCours.empty())
        abandonner(m_enCours.begin()->first);
}

void RequetesWeb::envoyer()
{
    int enCours = 0;
    curl_multi_perform(m_multi, &enCours);
}

void RequetesWeb::avancer()
{
    envoyer();
    int reste = 0;
    while (const CURLMsg *message = curl_multi_info_read(m_multi, &reste)) {
        if (message->msg != CURLMSG_DONE)
            continue;
        const Poignee poignee = message->easy_handle;
        const int code = message->data.result; // the message goes with its handle
        curl_multi_remove_handle(m_multi, poignee);
        if (auto requete = m_enCours.extract(poignee))
            requete.mapped().suite(requete.mapped().requete.finir(code));
    }
}

void RequetesWeb::attendre(int millisecondes)
{
    // An answer that came while requests were sent waits already, and no socket would tell.
    int enCours = 0;
    curl_multi_perform(m_multi, &enCours);
    if (enCours == nombre())
        curl_multi_poll(m_multi, nullptr, 0, millisecondes, nullptr);
}

void RequetesWeb::reveiller()
{
    curl_multi_wakeup(m_multi);
}
