#pragma once

#include "collection/google/TAPIGoogleV3_GestionComptes.h"
#include "platform/Reglages.h"
#include "tests/support/BaseDeTest.h"
#include "tests/support/aCote.h"
#include "tests/world/ConsoleEssai.h"
#include "tests/world/GoogleEssai.h"

#include <QJsonDocument>
#include <QtTest>

// The test world's Google, which the machine's settings lead to, and a database.
struct BancGoogle
{
    static constexpr std::chrono::milliseconds PAS{2};

    BancGoogle()
    {
        monde.ecouter(0);
        google.regler();
        http.pas = PAS;
    }

    // The text of what `action` throws, beside the world.
    static QString erreurDe(const std::function<void()> &action)
    {
        QString erreur;
        aCote([&] {
            try {
                action();
            } catch (const Erreur &e) {
                erreur = e.texte();
            }
        });
        return erreur;
    }

    // With its tree, and stored.
    TAPIGoogleV3_CompteGoogle ajouterCompte(int rang = 0)
    {
        TAPIGoogleV3_GestionComptes gestion(TAPIGoogleV3_GestionComptes::Analytics);
        gestion.urlAutorisationCompte();
        const QString code = google.donnerCode(GoogleEssai::LOGINS[rang], GoogleEssai::CLIENT_ANALYTICS);
        const QString erreur = erreurDe([&] { gestion.ajouterCompteCode(http, code).recupererAnalytics(*base, http); });
        if (!erreur.isEmpty())
            qFatal("%s", qPrintable(erreur));
        google.journal.clear();
        return gestion.comptes.first();
    }

    // Changes the JSON answers of the paths that end so.
    void truquer(const QByteArray &chemin, const std::function<void(QJsonObject &)> &changer)
    {
        google.alterer = [=](const Demande &demande, Reponse &reponse) {
            QJsonObject objet = QJsonDocument::fromJson(reponse.corps).object();
            if (demande.chemin.endsWith(chemin)) {
                changer(objet);
                reponse = GoogleEssai::json(objet, reponse.statut);
            }
        };
    }

    int demandes(const QByteArray &texte) const
    {
        return int(std::ranges::count_if(google.journal, [&](const QByteArray &l) { return l.contains(texte); }));
    }

    // The first column. "#" stands for the schema of the project.
    QStringList lignes(QString sql, int projet = 1)
    {
        QStringList liste;
        for (TZeltoQuery ligne = base->Open({"essai", 1, sql.replace("#", QString("prj%1.").arg(projet))});
             ligne.suivante();)
            liste.append(ligne.texte(0));
        return liste;
    }

    const std::shared_ptr<BaseDeTest> base = std::make_shared<BaseDeTest>();
    Monde monde;
    GoogleEssai google{monde};
    ConsoleEssai console{google};
    TAPIGoogleV3_http http{{}, true};
};
