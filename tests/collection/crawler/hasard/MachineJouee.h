#pragma once

// For SitesAuHasardTest the crawler's sources are compiled once more, each behind this header. Their clock, requests
// and threads are played there: nothing waits, and the same site is always read in the same way.
//
// Headers that need the real ones are included here, before the names are replaced at the end.

#include "collection/Collecteur.h"

#include <QtCore>

#include <deque>

inline constexpr int DELAI = 10'000; // milliseconds that a request may take

struct HorlogeJouee
{
    static Instant now() noexcept { return Instant(std::chrono::milliseconds(temps)); }
    inline static qint64 temps = 0; // milliseconds since 1970
};

struct ReveilJoue : ProchainReveil
{
    ReveilJoue() : ProchainReveil(HorlogeJouee::now()) {}
};

// The jobs of all pools run on the audit's own thread, while it waits.
class FilsJoues
{
public:
    ~FilsJoues() { waitForDone(); }
    void setMaxThreadCount(int) {}
    void start(std::function<void()> travail) { s_travaux.emplace_back(this, std::move(travail)); }
    void clear()
    {
        std::erase_if(s_travaux, [this](const auto &travail) { return travail.first == this; });
    }
    static bool waitForDone(int = 0)
    {
        for (; !s_travaux.empty(); s_travaux.pop_front())
            s_travaux.front().second();
        return true;
    }
    static bool auRepos() { return s_travaux.empty(); }

private:
    inline static std::deque<std::pair<FilsJoues *, std::function<void()>>> s_travaux;
};

// All that a site gives its visitors is the sign that its guard knows them.
struct RequeteJouee : RequeteWeb
{
    explicit RequeteJouee(const QString &a) : RequeteWeb(a), adresse(a) {}
    QString adresse;
    std::shared_ptr<bool> connu = std::make_shared<bool>(false);
};

class CookiesJoues
{
public:
    void joindre(RequeteJouee &requete) const { requete.connu = m_connu; }
    CookiesJoues dupliquer() const
    {
        CookiesJoues autre;
        *autre.m_connu = *m_connu;
        return autre;
    }

private:
    std::shared_ptr<bool> m_connu = std::make_shared<bool>(false);
};

struct SiteJoue;

class RequetesJouees
{
public:
    using Suite = std::function<void(ReponseWeb &&)>;

    void demander(const RequeteJouee &requete, Suite suite);
    int nombre() const { return int(m_enVol.size()); }
    void oublier() {}
    void avancer();
    void envoyer() {}
    void attendre(int millisecondes);
    void reveiller() {}

private:
    struct EnVol
    {
        qint64 arrivee;
        const SiteJoue *site;
        ReponseWeb reponse;
        Suite suite;
    };
    std::vector<EnVol> m_enVol;
};

// attendre() throws it when the audit has gone on for a day.
struct SansFin
{
};

#define Horloge HorlogeJouee
#define ProchainReveil ReveilJoue
#define QThreadPool FilsJoues
#define RequeteWeb RequeteJouee
#define CookiesWeb CookiesJoues
#define RequetesWeb RequetesJouees
#define currentDateTime() fromMSecsSinceEpoch(HorlogeJouee::temps)
