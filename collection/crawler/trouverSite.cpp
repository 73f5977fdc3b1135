#include "collection/crawler/trouverSite.h"

#include "resources/texts/screens/TextesCrawl.h"

static constexpr int REDIRECTIONS_MAX = 5;
static constexpr int SESSION_MIN = 8; // characters: a shorter value may stand on a page by chance

bool poseUnCookie(const ReponseWeb &reponse)
{
    return !reponse.entete("Set-Cookie").isEmpty();
}

bool porteUneSession(const ReponseWeb &reponse)
{
    return std::ranges::any_of(reponse.entetes, [&](const auto &entete) {
        const auto &[nom, valeur] = entete;
        const QByteArray numero = valeur.split(';').first().mid(valeur.indexOf('=') + 1);
        return nom.compare("Set-Cookie", Qt::CaseInsensitive) == 0 && numero.size() >= SESSION_MIN &&
               reponse.corps.contains(numero);
    });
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
    bool poses = false;
    const auto lire = [&](const Adresse &adresse) {
        ReponseWeb reponse = web.attendre(Telechargeur::Genre::Page, adresse.texte(), cookies);
        poses |= poseUnCookie(reponse);
        if (porteUneSession(reponse))
            web.partagerCookies(cookies);
        // Until the cookie of a session has come back, the links of a page may carry the session too.
        if (reponse.reussie() && poseUnCookie(reponse))
            reponse = web.attendre(Telechargeur::Genre::Page, adresse.texte(), cookies);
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
            if (poses && detours.contains(accueil.texte()) && (demandee == accueil || lire(accueil).reussie()))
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
