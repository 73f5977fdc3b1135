#pragma once

#include "runtime/web/RequetesWeb.h"

#include <QMutex>
#include <QSet>
#include <QStringList>

#include <chrono>

// A proxy tells by these that the server wasn't asked, or hasn't answered.
inline bool vientDuProxy(int statut)
{
    return statut == 407 || (statut >= 502 && statut <= 504);
}

// Who answers on this network.
struct EtatReseau
{
    enum Voie {
        Libre,       // the servers themselves
        Prise,       // the network in their place, as in a hotel that wants a login first
        Muette,      // none but perhaps the site: there is no network, or a closed one
        ProxyMuet,   // the proxy of the options can't be reached
        ProxyRefuse, // or refuses its password
    } voie = Muette;
    bool parLeSite = false;                       // the site itself has shown its certificate
    bool siteRepond = false;                      // on a silent network
    std::chrono::steady_clock::time_point date{}; // what came before it is judged, not what came after
    QSet<QString> adresses = {};                  // that the name server gives to made-up names: the network's own

    // The site can be asked, and its answers are its own.
    bool ouvre() const { return voie == Libre || (voie == Muette && siteRepond); }
    // Why it can't, for the user.
    QString raison() const;
};

// Tells whether the way to the servers is free. Two questions settle it: which address does the name server give to a
// made-up name? And who shows a certificate for its own name over https? Who signed that one, and when, doesn't matter:
// company filters and wrong clocks are no hotels.
//
// Workers share one. It holds no thread: the questions travel with the requests of whoever asks. Any thread may ask.
class ControleReseau
{
public:
    using Instant = std::chrono::steady_clock::time_point;
    using Suite = std::function<void(const EtatReseau &)>;

    struct Question
    {
        QString site = {};       // the address whose answers are in question
        QStringList connus = {}; // further servers that the run asks anyway
        bool nomsSeuls = false;  // all that a site on a private address needs; the way then counts as free
        Instant depuis = {};     // a free way that was found after this needn't be proved again
    };

    // `connus`: addresses of servers that the suite asks anyway. Only those of the internet with https can tell.
    explicit ControleReseau(const QStringList &connus = {}) : m_connus(connus) {}

    // `suite` is called in requetes.avancer(), or at once.
    void demander(RequetesWeb &requetes, const ParametresProxy &proxy, const Question &question, Suite suite);
    // Waits for the answer. QThread::requestInterruption() ends it, as if nobody had answered.
    EtatReseau attendre(const ParametresProxy &proxy, const Question &question);

private:
    class Enquete;
    void retenir(const ParametresProxy &proxy, const EtatReseau &etat);

    const QStringList m_connus;
    QMutex m_verrou; // guards what follows
    ParametresProxy m_proxy;
    EtatReseau m_libre; // the last free way
};
