#pragma once

#include "tests/world/Monde.h"

class GoogleEssai;

// The Search Console in the test world: sign-in, approval, the list of sites, and the pages that export links.
// The first account has the own site of ProjetEssai, the second its wildcard site.
class ConsoleEssai
{
public:
    static constexpr char MOT_DE_PASSE[] = "mot-de-passe-essai";

    explicit ConsoleEssai(GoogleEssai &google);
    Q_DISABLE_COPY_MOVE(ConsoleEssai)

    // Signs in: the "Set-Cookie" lines that the browser would get.
    decltype(Reponse::entetes) ouvrirSession(const QByteArray &login);
    // The linking pages of one of its sites, as the export names them; some come twice.
    QByteArrayList pagesLiantes(const QByteArray &site) const;

private:
    struct Session
    {
        QByteArray login, hsid, jeton;
        int revocations;
    };
    using PageConnectee = std::function<Reponse(const Demande &, const Session &)>;

    QByteArray adresse(const QByteArray &chemin) const;
    // Whoever isn't signed in is sent to the form.
    Monde::Service siConnecte(PageConnectee page);
    Reponse identifier(const Demande &demande) const;
    Reponse verifier(const Demande &demande);
    Reponse approuver(const Demande &demande, const Session &session);
    Reponse pageDesLiens(const Demande &demande, const Session &session) const;
    Reponse exporter(const Demande &demande, const Session &session) const;

    GoogleEssai &m_google;
    QHash<QByteArray, Session> m_sessions; // by SID
};
