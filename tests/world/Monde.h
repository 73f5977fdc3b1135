#pragma once

#include "tests/world/ServeurHTTP.h"

#include <QHash>

// Faults on demand, set with /regler.
struct Regles
{
    int erreur = 0, tous = 1; // this status for every n-th request to an engine
    bool captcha = false;     // the engine asked next wants a text typed
    bool inconnue = false;    // pages that no description fits
    bool mur = false;         // a wall in place of every page
    bool vide = false;        // "no result" for every keyword
    bool autre = false;       // the results of another search
    bool repete = false;      // page 1 in place of every other one
    int lenteur = 0;          // milliseconds before each answer
    int credits = 1000;       // balance of the relay
    int pages = 500;          // of the site to audit
    bool pieges = true;       // its home page leads to its traps
    int liens = 1;            // 2: one backlink more, one less, one page that is no longer named
    int liantes = 0;          // further linking pages
    int refus = 0;            // the backlink service with this id has no units left
    int quota = 0;            // so many requests to Google's APIs are answered 403
    int revocations = 0;      // Google's tokens and cookies hold until this grows
};

// The outside world on 127.0.0.1. A service answers the addresses below its path; each is a routine
// servir...(Monde &) in a file of its own, called in main.cpp.
class Monde : public QObject
{
public:
    using Service = std::function<Reponse(const Demande &)>;

    explicit Monde(QObject *parent = nullptr);
    bool ecouter(quint16 port) { return m_serveur.ecouter(port); }
    QString adresse() const { return "http://127.0.0.1:" + QString::number(m_serveur.port()); }

    // The longest path that fits answers. `oublier` runs at /regler?raz=1.
    void ajouter(const QByteArray &chemin, Service service, std::function<void()> oublier = {});
    Service service(const QByteArray &chemin) const { return m_services.value(chemin); }

    Regles regles;

private:
    Reponse repondre(const Demande &demande);
    Reponse regler(const Demande &demande);

    ServeurHTTP m_serveur;
    QHash<QByteArray, Service> m_services;
    QList<std::function<void()>> m_oublier;
};

void servirMoteurs(Monde &monde);  // /moteurs.json, /attendu, /journal, the engines' pages and /vjx/
void servirWebtools(Monde &monde); // /webtools/
void servirLiens(Monde &monde);    // /majestic/, /ahrefs/, /liens/
