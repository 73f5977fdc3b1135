#include "collection/google/analytics/demanderSemaine.h"

#include "collection/google/masquerSecrets.h"
#include "collection/google/servicesGoogle.h"
#include "runtime/TGestionnaireLogKRVV4.h"

#include <QJsonArray>
#include <QScopeGuard>

static constexpr double REVENU_MAX = 1e30; // the tables hold single precision

static LigneVisites lireLigne(const QJsonArray &champs)
{
    exigerDeGoogle(champs.size() == 6 && std::ranges::all_of(champs, [](const QJsonValue &v) { return v.isString(); }));
    bool lu[3];
    const MesuresVisites mesures{champs[3].toString().toInt(&lu[0]), champs[4].toString().toInt(&lu[1]),
                                 champs[5].toString().toDouble(&lu[2])};
    exigerDeGoogle(lu[0] && lu[1] && lu[2] && mesures.visites >= 0 && mesures.objectifs >= 0 &&
                   std::abs(mesures.revenu) < REVENU_MAX);
    return {champs[0].toString(), champs[1].toString(), champs[2].toString(), mesures};
}

static QJsonObject demanderPage(TAPIGoogleV3_http &http, TAPIGoogleV3_CompteGoogle &compte, const QString &vue,
                                QDate lundi, qsizetype debut)
{
    TAPIGoogleV3_url url(adresseApiGoogle("/analytics/v3/data/ga"), TAPIGoogleV3_url::Utf8);
    url.ajouterValeur("ids", "ga:" + vue)
        .ajouterValeur("start-date", lundi.toString(Qt::ISODate))
        .ajouterValeur("end-date", lundi.addDays(6).toString(Qt::ISODate))
        .ajouterValeur("dimensions", "ga:source,ga:keyword,ga:landingPagePath")
        .ajouterValeur("metrics", "ga:sessions,ga:goalCompletionsAll,ga:transactionRevenue")
        .ajouterValeur("filters", "ga:medium==organic")
        .ajouterValeur("max-results", "10000")
        .ajouterValeur("start-index", QString::number(debut));
    const auto garder = qScopeGuard([&] {
        if (canalOuvert(LOG_Analytics))
            gestionnaireLog().logPageAnalytics(http.reponseMasquee().split("\r\n"), "ga",
                                               QString("%1_%2_%3").arg(vue, lundi.toString(Qt::ISODate)).arg(debut),
                                               masquerSecrets(url.getUrl()));
    });
    return compte.consulter(http, url);
}

QList<LigneVisites> demanderSemaine(TAPIGoogleV3_http &http, TAPIGoogleV3_CompteGoogle &compte, const QString &vue,
                                    QDate lundi)
{
    QList<LigneVisites> lignes;
    while (true) {
        const QJsonObject page = demanderPage(http, compte, vue, lundi, lignes.size() + 1);
        const qint64 total = page["totalResults"].toInteger(-1);
        const QJsonArray rows = page["rows"].toArray();
        exigerDeGoogle(rows.isEmpty() ? total == 0 && lignes.isEmpty() : total > 0);
        for (const QJsonValue ligne : rows)
            lignes.append(lireLigne(ligne.toArray()));
        if (!page.contains("nextLink"))
            return lignes;
        exigerDeGoogle(lignes.size() < total); // else it would never end
    }
}
