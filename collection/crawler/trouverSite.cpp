#include "collection/crawler/trouverSite.h"

#include "resources/texts/screens/TextesCrawl.h"

static constexpr int REDIRECTIONS_MAX = 5;
static constexpr int SESSION_MIN = 8; // characters: a shorter value may stand on a page by chance

bool poseUnCookie(const ReponseWeb &reponse)
{
    return !reponse.entete("Set-Cookie").isEmpty();
}

static bool porteUnCookieDe(const ReponseWeb &source, const QByteArray &corps)
{
    return std::ranges::any_of(source.entetes, [&](const auto &entete) {
        const auto &[nom, valeur] = entete;
        const QByteArray numero = valeur.split(';').first().mid(valeur.indexOf('=') + 1);
        return nom.compare("Set-Cookie", Qt::CaseInsensitive) == 0 && numero.size() >= SESSION_MIN &&
               corps.contains(numero);
    });
}

bool porteSonCookie(const ReponseWeb &reponse)
{
    return porteUnCookieDe(reponse, reponse.corps);
}

bool commenceUneSession(const ReponseWeb &premiere, const ReponseWeb &seconde)
{
    return seconde.reussie() && porteSonCookie(premiere) && !porteUnCookieDe(premiere, seconde.corps) &&
           !porteSonCookie(seconde);
}

static Adresse accueilDe(Adresse site)
{
    if (!site.chemin.endsWith(u'/'))
        site.chemin += u'/';
    return site;
}

ReglesRobots lireRobots(Telechargeur &web, const TProfilsAnalyseSite &profil, const Adresse &site)
{
    if (!profil.robotstxt)
        return {};
    const ReponseWeb reponse = web.attendre(Telechargeur::Genre::Robots, site.origine() + "/robots.txt");
    if (!reponse.erreur.isEmpty() || reponse.statut >= 500)
        throw IncidentAudit(remplir(TextesCrawl::robotsIllisible(), {{"CAUSE", decrire(reponse)}}));
    const ReglesRobots robots = reponse.reussie() ? ReglesRobots(reponse.corps) : ReglesRobots();
    if (!robots.autorise(accueilDe(site).chemin))
        throw IncidentAudit(TextesCrawl::accueilInterdit());
    return robots;
}

SiteTrouve trouverSite(Telechargeur &web, const TProfilsAnalyseSite &profil, const Adresse &site)
{
    SiteTrouve trouve{site, lireRobots(web, profil, site), {}};
    const CookiesWeb cookies;
    bool cookiePose = false;
    const auto lire = [&](const Adresse &adresse) {
        ReponseWeb reponse = web.attendre(Telechargeur::Genre::Page, adresse.texte(), cookies);
        cookiePose |= poseUnCookie(reponse);
        if (reponse.reussie() && poseUnCookie(reponse)) {
            const ReponseWeb premiere =
                std::exchange(reponse, web.attendre(Telechargeur::Genre::Page, adresse.texte(), cookies));
            if (commenceUneSession(premiere, reponse))
                web.partagerCookies(cookies);
        }
        if (const auto page = pageSur(site, Adresse::lire(adresse.texte(), profil.idsession).value_or(adresse)))
            trouve.reponses.insert(*page, reponse);
        return reponse;
    };
    QSet<QString> detours; // pages that led elsewhere
    Adresse demandee = accueilDe(site);
    for (int redirections = 0;; ++redirections) {
        const ReponseWeb reponse = lire(demandee);
        if (reponse.reussie()) {
            const Adresse accueil = accueilDe(trouve.site);
            if (cookiePose && detours.contains(accueil.texte()) && (demandee == accueil || lire(accueil).reussie()))
                web.partagerCookies(cookies); // it did so for want of them
            return trouve;
        }
        detours += demandee.texte();
        const QString cible = cibleDe(reponse);
        if (cible.isEmpty())
            throw IncidentAudit(
                remplir(peutEtreUnRefus(reponse.statut) ? TextesCrawl::accueilRefuse() : TextesCrawl::accueilEnErreur(),
                        {{"CAUSE", decrire(reponse)}}));
        const std::optional<Adresse> suivante = Adresse::lire(cible);
        if (!suivante || !pageSur(site, *suivante) || suivante->texte().size() > ADRESSE_MAX)
            throw IncidentAudit(remplir(TextesCrawl::accueilAilleurs(), {{"CIBLE", cible.left(ADRESSE_MAX)}}));
        if (redirections == REDIRECTIONS_MAX)
            throw IncidentAudit(TextesCrawl::accueilTropRedirige());

        demandee = *suivante;
        if (demandee.origine() != trouve.site.origine()) {
            trouve.site = demandee;
            trouve.site.chemin = site.chemin;
            trouve.robots = lireRobots(web, profil, trouve.site);
            trouve.reponses.clear();
        }
        if (!trouve.robots.autorise(demandee.chemin))
            throw IncidentAudit(TextesCrawl::accueilInterdit());
    }
}
