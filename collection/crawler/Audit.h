#pragma once

#include "collection/AllureSite.h"
#include "collection/crawler/noterPages.h"
#include "collection/crawler/trouverSite.h"

// The crawl's own row: how far the report has come. The task's step can't tell, since a restart overwrites it.
struct EtatCrawl
{
    // Nothing while the schema still holds the crawl before.
    static std::optional<EtatCrawl> lire(SourceRequetes &base, const IdsRapport &ids);
    bool aFini(const char *etapeVoulue) const;

    QString etape; // the last one that is finished
    bool prive = false;
};

// One run of a site audit, step after step, from where it stands. It takes its thread for as long as that lasts, and
// leaves it by AuditArrete, IncidentAudit, AttenteReseau or the failure of a statement; each time it can be taken up
// again.
class Audit
{
public:
    struct Suivi
    {
        std::function<void(const QString &etape)> etape;
        std::function<void(const QString &cause)> attenteBase; // also from other threads
        Progression progression;
    };
    // Of `travailleur` it uses the proxy, the log and the count of bytes. `allure` is what is known of the site's
    // limits, before and after.
    Audit(SourceRequetes &base, const IdsRapport &ids, Travailleur &travailleur, const ReglagesCrawl &reglages,
          AllureSite &allure, Suivi suivi);

    void executer();
    // Makes a whole report of what is there, without fetching anything more.
    void finaliser();

private:
    void executer(Telechargeur &web);
    void ouvrir(Telechargeur &web, const Adresse &site);
    void parcourir(Telechargeur &web, SiteTrouve trouve);
    bool patienter(Telechargeur &web, Instant fin, std::chrono::milliseconds pause) const;
    bool seRemet(Telechargeur &web, Telechargeur::Genre genre, const ReglesAdresses &regles, int &tours);
    void relier();
    void noter();
    void verifierSortants(Telechargeur &web);
    void conclure();

    Adresse lireAdresse(const QString &site) const;
    void finir(SourceRequetes &source, const char *etape);

    SourceRequetes &m_base;
    const IdsRapport m_ids;
    Travailleur &m_travailleur;
    const ReglagesCrawl m_reglages;
    AllureSite &m_allure;
    const Suivi m_suivi;
    const TProfilsAnalyseSite m_profil;
    std::optional<EtatCrawl> m_etat;
};
