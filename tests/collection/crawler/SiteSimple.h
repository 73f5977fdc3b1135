#pragma once

#include "tests/collection/crawler/Banc.h"

inline const ReglagesCrawl VITE{.delai = 60'000, .attentes = {10, 10}, .convalescence = 2'000};
inline constexpr int JAMAIS_REPONDU = 3'600'000;

inline Reponse html(const QByteArray &corps, const QList<std::pair<QByteArray, QByteArray>> &entetes = {})
{
    return {200, "text/html; charset=utf-8", corps, entetes};
}

inline Reponse liens(const QByteArrayList &cibles)
{
    QByteArray corps;
    for (const QByteArray &cible : cibles)
        corps += "<a href='" + cible + "'>.</a>";
    return html(corps);
}

inline Reponse vers(const QString &cible)
{
    return {301, "text/html", {}, {{"Location", cible.toUtf8()}}};
}

// A site of a few answers, by the address as it is asked. It can play a proxy.
struct Site
{
    Site() { serveur.ecouter(0); }
    QString adresse() const { return "http://127.0.0.1:" + QString::number(serveur.port()); }
    ParametresProxy proxy() const { return {"127.0.0.1", QString::number(serveur.port()), {}, {}}; }

    QHash<QByteArray, Reponse> reponses;
    std::function<void(const Demande &, Reponse &)> retoucher;
    QStringList demandes;
    ServeurHTTP serveur{[this](const Demande &demande) {
        demandes += demande.methode + ' ' + demande.adresse;
        Reponse reponse = reponses.value(demande.adresse, {404});
        if (retoucher)
            retoucher(demande, reponse);
        return reponse;
    }};
};
