#include "collection/google/TAPIGoogleV3_gestionAppGoogle.h"

#include "collection/google/servicesGoogle.h"

#include <QRandomGenerator>

static constexpr int POIDS = 10;

std::optional<TAPIGoogleV3_AppGoogle> TAPIGoogleV3_gestionAppGoogle::getApp(int id)
{
    if (id != APP_SEARCH_CONSOLE && (id < 1 || id > NB_APPS_ANALYTICS))
        return {};
    const int debut = 3 * (id == APP_SEARCH_CONSOLE ? NB_APPS_ANALYTICS : id - 1);
    return TAPIGoogleV3_AppGoogle{id, debut, debut + 1, debut + 2, POIDS};
}

std::optional<TAPIGoogleV3_AppGoogle> TAPIGoogleV3_gestionAppGoogle::tirerApp()
{
    // Each app takes the place of the one drawn so far by its share of the weights seen so far.
    std::optional<TAPIGoogleV3_AppGoogle> tiree;
    int somme = 0;
    for (int id = 1; id <= NB_APPS_ANALYTICS; ++id) {
        const TAPIGoogleV3_AppGoogle app = *getApp(id);
        if (!app.estReglee())
            continue;
        somme += app.poids;
        if (QRandomGenerator::global()->bounded(somme) < app.poids)
            tiree = app;
    }
    return tiree;
}

static TAPIGoogleV3_url urlAutorisation(const TAPIGoogleV3_AppGoogle &app, QStringList droits)
{
    for (QString &droit : droits)
        droit.prepend("https://www.googleapis.com/auth/");
    return TAPIGoogleV3_url(adresseComptesGoogle("/o/oauth2/auth"))
        .ajouterValeur("scope", droits.join(u'+'))
        .ajouterValeur("redirect_uri", REDIRECTION_OAUTH)
        .ajouterValeur("response_type", "code")
        .ajouterValeur("client_id", app.getClientId());
}

TAPIGoogleV3_url urlAutorisationAnalytics(const TAPIGoogleV3_AppGoogle &app)
{
    return urlAutorisation(app, {"analytics.readonly", "userinfo.email"});
}

TAPIGoogleV3_url urlAutorisationSearchConsole(const TAPIGoogleV3_AppGoogle &app)
{
    return urlAutorisation(app, {"webmasters.readonly"});
}
