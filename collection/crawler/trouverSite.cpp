#include "collection/crawler/trouverSite.h"

#include "resources/texts/screens/TextesCrawl.h"

#include <QRegularExpression>

static constexpr int REDIRECTIONS_MAX = 5;

// A page that has none may only set a cookie and load itself again.
static bool aDesLiens(const ReponseWeb &reponse)
{
    return reponse.reussie() && QRegularExpression("<a\\s", QRegularExpression::CaseInsensitiveOption)
                                    .match(QString::fromLatin1(reponse.corps))
                                    .hasMatch();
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
    QSet<QString> detours; // pages that led elsewhere
    Adresse demandee = accueilDe(site);
    for (int redirections = 0;; ++redirections) {
        const ReponseWeb reponse = web.attendre(Telechargeur::Genre::Page, demandee.texte(), cookies);
        cookiePose |= poseUnCookie(reponse);
        if (const auto page = pageSur(site, Adresse::lire(demandee.texte(), profil.idsession).value_or(demandee)))
            trouve.reponses.insert(*page, reponse);
        if (reponse.reussie()) {
            const Adresse accueil = accueilDe(trouve.site);
            if (!cookiePose || (aDesLiens(reponse) && !detours.contains(accueil.texte())))
                return trouve;
            const ReponseWeb seconde = web.attendre(Telechargeur::Genre::Page, accueil.texte(), cookies);
            if (aDesLiens(seconde)) { // it wanted them back
                trouve.reponses.insert("/", seconde);
                web.partirAvec(cookies);
            }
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
