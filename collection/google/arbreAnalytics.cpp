#include "collection/google/arbreAnalytics.h"

#include "collection/google/servicesGoogle.h"

#include <QJsonArray>
#include <QUrlQuery>

namespace {

QString texteDe(const QJsonValue &valeur)
{
    exigerDeGoogle(valeur.isString());
    return valeur.toString().remove(QChar(0));
}

// An address that an answer names. It gets our token, so it must be the API's; the token that it repeats may be old.
QString adresseDe(const QJsonValue &lien)
{
    QUrl url(texteDe(lien));
    exigerDeGoogle(estSousAdresse(url.toString(), adresseApiGoogle()));
    QUrlQuery requete(url);
    requete.removeAllQueryItems("access_token");
    url.setQuery(requete.isEmpty() ? QString() : requete.query(QUrl::FullyEncoded));
    return url.toString(QUrl::FullyEncoded);
}

QString normaliser(QString adresse)
{
    adresse = adresse.toLower();
    if (adresse.endsWith(u'/'))
        adresse.chop(1);
    return adresse.contains("http") ? adresse : "http://" + adresse;
}

struct Lecteur
{
    TAPIGoogleV3_http &http;
    TAPIGoogleV3_CompteGoogle &compte;

    // The items of all pages of a list.
    QList<QJsonObject> lister(QString adresse)
    {
        QList<QJsonObject> elements;
        while (true) {
            const QJsonObject page = compte.consulter(http, TAPIGoogleV3_url(adresse));
            const qint64 total = page["totalResults"].toInteger(-1);
            const QJsonArray items = page["items"].toArray();
            exigerDeGoogle(total == 0 || (total > 0 && !items.isEmpty()));
            if (const QString nom = page["username"].toString().remove(QChar(0)); !nom.isEmpty())
                compte.nom = nom;
            for (const QJsonValue item : items) {
                exigerDeGoogle(item.isObject());
                elements.append(item.toObject());
            }
            if (!page.contains("nextLink"))
                return elements;
            exigerDeGoogle(elements.size() < total); // else it would never end
            adresse = adresseDe(page["nextLink"]);
        }
    }

    QList<QJsonObject> enfants(const QJsonObject &parent) { return lister(adresseDe(parent["childLink"]["href"])); }

    QList<TAPIGoogleV3_Analyse> chargerVues(const QJsonObject &propriete)
    {
        QList<TAPIGoogleV3_Analyse> vues;
        for (const QJsonObject &vue : enfants(propriete))
            if (vue.contains("websiteUrl")) // a mobile application has none
                vues.append({texteDe(vue["id"]), texteDe(vue["name"]), normaliser(texteDe(vue["websiteUrl"]))});
        return vues;
    }

    QList<TAPIGoogleV3_Site> chargerSites(const QJsonObject &compteAnalytics)
    {
        QList<TAPIGoogleV3_Site> sites;
        for (const QJsonObject &propriete : enfants(compteAnalytics))
            sites.append({texteDe(propriete["name"]), chargerVues(propriete)});
        return sites;
    }
};

} // namespace

void lireArbreAnalytics(TAPIGoogleV3_http &http, TAPIGoogleV3_CompteGoogle &compte)
{
    Lecteur lecteur{http, compte};
    compte.comptesAnalytics.clear();
    for (const QJsonObject &element : lecteur.lister(adresseApiGoogle("/analytics/v3/management/accounts")))
        compte.comptesAnalytics.append({texteDe(element["name"]), lecteur.chargerSites(element)});
}
