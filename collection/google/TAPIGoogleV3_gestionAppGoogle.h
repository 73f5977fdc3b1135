#pragma once

#include "collection/google/TAPIGoogleV3_url.h"

#include <optional>

inline constexpr int NB_APPS_ANALYTICS = 23, APP_SEARCH_CONSOLE = 999;

// An OAuth client under which accounts are authorised. A refresh token serves with its own app only.
struct TAPIGoogleV3_AppGoogle
{
    int id;

    QString getClientId() const { return identifiants().section(u'#', 0, 0); }
    QString getClientSecret() const { return identifiants().section(u'#', 1); }
    bool estReglee() const { return !getClientId().isEmpty() && !getClientSecret().isEmpty(); }

private:
    // "client id#secret", from the machine's setting GOOGLE_APP_<id>, which `chiffre magasins` enciphers. Empty where
    // that isn't set or can't be read.
    QString identifiants() const;
};

// The 23 apps of Analytics and the one of Search Console.
struct TAPIGoogleV3_gestionAppGoogle
{
    // One of the Analytics apps that are set on this machine; none when there is none.
    static std::optional<TAPIGoogleV3_AppGoogle> tirerApp();
    // Set or not; none for an unknown id.
    static std::optional<TAPIGoogleV3_AppGoogle> getApp(int id);
    static TAPIGoogleV3_AppGoogle getAppSearchConsole() { return *getApp(APP_SEARCH_CONSOLE); }
};

// Google shows the approval code on a page of its own.
inline constexpr char REDIRECTION_OAUTH[] = "urn:ietf:wg:oauth:2.0:oob";

// The approval pages.
TAPIGoogleV3_url urlAutorisationAnalytics(const TAPIGoogleV3_AppGoogle &app);
TAPIGoogleV3_url urlAutorisationSearchConsole(const TAPIGoogleV3_AppGoogle &app);
