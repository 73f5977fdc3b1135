#include "collection/google/console/TGAGestionCompte.h"

#include "collection/google/comptesStockes.h"
#include "collection/google/console/TGCGestionaireCookie.h"
#include "collection/google/console/TGestionnaireDataWebMasterTools.h"
#include "collection/google/console/couvreLeSite.h"
#include "collection/google/console/etatDuCompte.h"
#include "collection/google/servicesGoogle.h"
#include "resources/texts/screens/TextesSearchConsole.h"
#include "runtime/TGestionnaireLogKRVV4.h"

#include <QScopeGuard>
#include <QUrl>

static constexpr int SURSIS = 10; // days for which an expired cookie is still offered

static void noter(const QString &ligne)
{
    writeLog("TGAGestionCompte.getBackLinkWMT -> " + ligne, LOG_WebMasterTools);
}

QString TGAGestionCompte::adresse() const
{
    return adresseSiteGoogle();
}

std::optional<LiensAnnonces> TGAGestionCompte::demander(SourceRequetes &base, const QString &site,
                                                        const ParametresProxy &proxy)
{
    QList<TAPIGoogleV3_CompteGoogle> comptes = chargerComptesEtApps(base);
    std::map<QString, QList<TAPIGoogleV3_CompteGoogle *>> detenteurs;
    for (TAPIGoogleV3_CompteGoogle &compte : comptes)
        for (const TAPIGoogleV3_siteWMT &siteDuCompte : std::as_const(compte.sitesWMT))
            if (couvreLeSite(siteDuCompte.url, site))
                detenteurs[siteDuCompte.url].append(&compte);
    if (detenteurs.empty())
        return {};

    Question question{base, site, proxy};
    QStringList pages;
    for (const auto &[siteUrl, ceux] : detenteurs)
        pages += pagesDe(question, siteUrl, ceux);
    pages.removeDuplicates();
    return LiensAnnonces{pages.size(), pages};
}

// The first account that is still signed in answers.
QStringList TGAGestionCompte::pagesDe(Question &question, const QString &siteUrl,
                                      const QList<TAPIGoogleV3_CompteGoogle *> &comptes)
{
    for (TAPIGoogleV3_CompteGoogle *compte : comptes) {
        try {
            if (compte->valide)
                return getBackLinkWMT(question, *compte, "hl=en&siteUrl=" + QUrl::toPercentEncoding(siteUrl));
        } catch (const ErreurDeconnecte &erreur) {
            if (!invaliderCompte(question.base, *compte)) // it has new cookies by now
                throw ErreurSource(erreur.texte(), ErreurSource::Passagere);
            compte->valide = false;
        }
    }
    // Not ErreurSource::Compte: the next site may belong to another account.
    throw ErreurSource(remplir(TextesSearchConsole::aReassocier(), {{"LOGIN", comptes.first()->login}}),
                       ErreurSource::Demande);
}

QStringList TGAGestionCompte::getBackLinkWMT(Question &question, TAPIGoogleV3_CompteGoogle &compte,
                                             const QString &requete)
{
    noter("IN");
    const auto sortie = qScopeGuard([] { noter("OUT"); });
    TGCGestionaireCookie cookies;
    cookies.depuisTexte(compte.cookie);
    noter("nbCookie = " + QString::number(cookies.cookies().size()));
    cookies.prolonger(QDateTime::currentDateTimeUtc().addDays(SURSIS));

    TGestionnaireDataWebMasterTools lecteur(cookies, question.proxy,
                                            [&](const ReponseWeb &reponse, const QString &erreur) {
                                                surAppel({question.site, ++question.appels, reponse, erreur});
                                            });
    // Also after a failure: Google may have replaced a cookie on the way.
    const auto garderCookies = [&] {
        if (const QString texte = cookies.versTexte();
            texte != compte.cookie && EnregistrerCookie(question.base, compte, texte))
            compte.cookie = texte;
    };
    try {
        const QStringList pages = lecteur.getBacklinks(requete);
        garderCookies();
        return pages;
    } catch (const ErreurSource &) {
        garderCookies();
        throw;
    }
}
