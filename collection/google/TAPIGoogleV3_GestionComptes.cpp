#include "collection/google/TAPIGoogleV3_GestionComptes.h"

#include "collection/google/comptesStockes.h"

TAPIGoogleV3_GestionComptes::TAPIGoogleV3_GestionComptes(SourceRequetes &base, Mode mode)
    : mode(mode), comptes(mode == Analytics ? chargerComptes(base) : chargerComptesEtApps(base))
{
}

std::optional<TAPIGoogleV3_AppGoogle> TAPIGoogleV3_GestionComptes::choisirApp() const
{
    if (mode == Analytics)
        return TAPIGoogleV3_gestionAppGoogle::tirerApp();
    const TAPIGoogleV3_AppGoogle seule = TAPIGoogleV3_gestionAppGoogle::getAppSearchConsole();
    return seule.estReglee() ? std::optional(seule) : std::nullopt;
}

bool TAPIGoogleV3_GestionComptes::appReglee() const
{
    return choisirApp().has_value();
}

QString TAPIGoogleV3_GestionComptes::urlAutorisationCompte(TAPIGoogleV3_CompteGoogle *compte)
{
    app = choisirApp();
    if (!app)
        return {};
    if (compte)
        compte->app = app;
    return (mode == Analytics ? urlAutorisationAnalytics(*app) : urlAutorisationSearchConsole(*app)).getUrl();
}

TAPIGoogleV3_CompteGoogle *TAPIGoogleV3_GestionComptes::getCompte(int idgg)
{
    const auto compte = std::ranges::find(comptes, idgg, &TAPIGoogleV3_CompteGoogle::idgg);
    return compte == comptes.end() ? nullptr : &*compte;
}

const TAPIGoogleV3_CompteGoogle *TAPIGoogleV3_GestionComptes::getCompte(int idgg) const
{
    const auto compte = std::ranges::find(comptes, idgg, &TAPIGoogleV3_CompteGoogle::idgg);
    return compte == comptes.end() ? nullptr : &*compte;
}

TAPIGoogleV3_CompteGoogle &TAPIGoogleV3_GestionComptes::ajouterCompteCode(TAPIGoogleV3_http &http, const QString &code)
{
    TAPIGoogleV3_CompteGoogle compte;
    compte.app = app;
    compte.echangerCode(http, code);
    if (!compte.valide)
        throw Erreur(compte.echec);
    return comptes.emplace_back(compte);
}

QString TAPIGoogleV3_GestionComptes::cheminVue(const QString &chaineId) const
{
    for (const TAPIGoogleV3_CompteGoogle &compte : comptes)
        for (const TAPIGoogleV3_CompteAnalytics &analytics : compte.comptesAnalytics)
            for (const TAPIGoogleV3_Site &site : analytics.sites)
                for (const TAPIGoogleV3_Analyse &vue : site.vues)
                    if (vue.chaineId == chaineId)
                        return analytics.nom + " > " + site.nom + " > " + vue.nom;
    return {};
}

QStringList TAPIGoogleV3_GestionComptes::vuesDuSite(const QString &url) const
{
    QStringList ids;
    for (const TAPIGoogleV3_CompteGoogle &compte : comptes)
        for (const TAPIGoogleV3_CompteAnalytics &analytics : compte.comptesAnalytics)
            for (const TAPIGoogleV3_Site &site : analytics.sites)
                for (const TAPIGoogleV3_Analyse &vue : site.vues)
                    if (vue.url == url)
                        ids.append(vue.chaineId);
    ids.removeDuplicates(); // two Google accounts may see the same view
    return ids;
}

bool TAPIGoogleV3_GestionComptes::UnCompteInvalide() const
{
    return !std::ranges::all_of(comptes, &TAPIGoogleV3_CompteGoogle::valide);
}
