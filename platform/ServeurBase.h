#pragma once

#include <QString>

struct AccesBase
{
    QString hote;
    int port = 0;
    QString utilisateur;
    QString motDePasse;
    QString base;
};

// The suite's own PostgreSQL server: a cluster in one folder, reached over TLS on 127.0.0.1. It runs on
// when the programs end. Run as root, it works as user postgres, since PostgreSQL refuses root.
class ServeurBase
{
public:
    enum Usage {
        Durable,
        Essai, // nothing is forced to the disk: a run of tests throws it away
    };
    explicit ServeurBase(const QString &dossier = dossierDeLaSuite(), Usage usage = Durable);

    // Makes the cluster and starts the server where that is missing. Any number of programs may call it at once.
    AccesBase demarrer();
    void arreter();
    bool enMarche() const;

    static QString dossierDeLaSuite();

private:
    struct Etat
    {
        int processus = 0; // 0: it doesn't run
        int port = 0;
        bool pret = false;
    };
    Etat etat() const;
    AccesBase acces(int port) const;
    void creer();
    void lancer();
    void ecrireConfiguration(int port) const;
    QString outil(const char *nom) const;

    QString m_dossier, m_donnees, m_journal;
    Usage m_usage;
};
