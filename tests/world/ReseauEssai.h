#pragma once

#include "tests/world/ServeurHTTP.h"

#include <QSslServer>
#include <QTemporaryDir>

// The networks of a laptop that travels, for the requests of this program alone. It stands between libcurl and the
// system's getaddrinfo() and connect(), so it needs neither root nor a network. Names and addresses of this machine
// stay as they are.
class ReseauEssai
{
public:
    enum Genre {
        Libre,
        Connexion,    // a login page in place of every page; https is refused
        UneConnexion, // the same, but the way is free once that page was asked; open connections stay
        Redirection,  // redirects to its login page; https has the login's certificate
        TousLesNoms,  // the same page, by a name server that gives every name its own address
        Publicite,    // free, but unknown names have the provider's address
        Absent,       // no cable
    };

    // `internet` answers http for all names; "Host" tells which. Those of `chiffres` show a certificate too.
    ReseauEssai(const QStringList &noms, const QStringList &chiffres, std::function<Reponse(const Demande &)> internet);
    ~ReseauEssai();

    // Cuts all connections. `ici` is this machine's address there.
    void brancher(Genre genre, const QString &ici = "10.0.0.1");
    // Only `noms` are known.
    void retirer(const QString &nom);
    // The site's address inside a company.
    void deplacer(const QString &nom, const QString &adresse);

    int pagesDeConnexion() const { return m_pagesDeConnexion; }
    int connexions() const { return m_internet.connexions(); } // for http

private:
    ServeurHTTP m_internet, m_hotel;
    QSslServer m_vrai, m_faux;
    QTemporaryDir m_dossier;
    int m_pagesDeConnexion = 0;
    bool m_redirige = false;
};
