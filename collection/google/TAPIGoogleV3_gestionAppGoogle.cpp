#include "collection/google/TAPIGoogleV3_gestionAppGoogle.h"

#include "collection/google/servicesGoogle.h"
#include "platform/Erreur.h"
#include "runtime/TGestionnaireLogKRVV4.h"
#include "runtime/chiffrement.h"
#include "runtime/reglageMachine.h"

#include <QRandomGenerator>

QString TAPIGoogleV3_AppGoogle::identifiants() const
{
    const QString nom = "GOOGLE_APP_" + QString::number(id);
    const QString reglage = reglageMachine(nom).trimmed();
    if (reglage.isEmpty())
        return {};
    try {
        return DechiffrerTexte(reglage, phrase(Phrase::Magasins));
    } catch (const Erreur &erreur) {
        writeLog(nom + " -> Except " + erreur.texte());
        return {};
    }
}

std::optional<TAPIGoogleV3_AppGoogle> TAPIGoogleV3_gestionAppGoogle::getApp(int id)
{
    if (id != APP_SEARCH_CONSOLE && (id < 1 || id > NB_APPS_ANALYTICS))
        return {};
    return TAPIGoogleV3_AppGoogle{id};
}

std::optional<TAPIGoogleV3_AppGoogle> TAPIGoogleV3_gestionAppGoogle::tirerApp()
{
    QList<TAPIGoogleV3_AppGoogle> reglees;
    for (int id = 1; id <= NB_APPS_ANALYTICS; ++id)
        if (const TAPIGoogleV3_AppGoogle app{id}; app.estReglee())
            reglees.append(app);
    if (reglees.isEmpty())
        return {};
    return reglees[QRandomGenerator::global()->bounded(reglees.size())];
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
