#pragma once

#include "collection/crawler/commun.h"
#include "collection/pages/Adresse.h"
#include "collection/pages/reponses.h"

#include <list>
#include <map>

// The status that stands for no answer at all.
inline constexpr int SANS_REPONSE = 408;

// Does all the asking of one audit, on its thread: pacing, further attempts, cookies, and the rule that a public site
// never leads to a private address. An answer that is handed out is final. Its status is SANS_REPONSE when none came,
// and 0 when the address was private and not asked.
class Telechargeur
{
public:
    enum class Genre {
        Robots,   // any body, through 5 redirects
        Page,     // the body when it is HTML; a redirect is the answer
        Fichier,  // the status alone, through 2 redirects
        Sortante, // the same, without cookies and with a pace for each site
    };
    using Suite = std::function<void(ReponseWeb &&)>;

    // `crawldoux`: seconds of pause after each request to the site, which then gets one at a time.
    Telechargeur(Travailleur &travailleur, const ReglagesCrawl &reglages, int crawldoux);

    // `suite` is called in tourner().
    void demander(Genre genre, const QString &adresse, Suite suite);
    ReponseWeb attendre(Genre genre, const QString &adresse);
    // Moves everything on, and returns as soon as something happened. Throws AuditArrete and IncidentAudit.
    void tourner();
    // Any thread: makes tourner() return.
    void reveiller() { m_requetes.reveiller(); }

    // Known from the first answer on.
    bool sitePrive() const { return m_sitePrive.value_or(false); }
    // From now on a failure that may pass is handed out only when this page answers afterwards. Else it is the site
    // or our own line that is down, and that is an incident.
    void surveiller(const QString &accueil, bool prive);

private:
    struct Demande
    {
        Genre genre;
        QString adresse;
        Suite suite;
        bool parHead = false;
        bool sonde = false; // of the home page: one attempt
        int echecs = 0, redirections = 0;
        Instant pasAvant = {};
    };
    // The requests that go to one site.
    struct Voie
    {
        int largeur = 1;
        std::chrono::milliseconds pause{250};
        std::list<Demande> attente = {};
        int enVol = 0;
        Instant libre = {};
    };
    using Echec = std::pair<Suite, ReponseWeb>;

    Voie &voieDe(const Demande &demande);
    Instant lancer();
    void lancer(Voie &voie, ProchainReveil &reveil);
    RequeteWeb requetePour(const Demande &demande) const;
    void recevoir(Demande demande, ReponseWeb reponse);
    bool suivre(Demande &demande, const ReponseWeb &reponse) const;
    bool reessayer(Demande &demande, const ReponseWeb &reponse) const;
    void sonder();

    Travailleur &m_travailleur;
    const ReglagesCrawl m_reglages;
    Voie m_site;
    std::map<QString, Voie> m_autresSites;
    std::optional<bool> m_sitePrive;

    QString m_accueil;
    std::vector<Echec> m_echecs; // they wait for the next question to the home page
    bool m_sondeEnCours = false;

    CookiesWeb m_cookies;
    RequetesWeb m_requetes;
};
