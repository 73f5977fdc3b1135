#pragma once

#include <QHostAddress>
#include <QObject>
#include <QTcpServer>

#include <functional>

struct Demande
{
    QByteArray methode;
    QByteArray chemin;                               // without the query
    QList<std::pair<QByteArray, QByteArray>> champs; // query and form, percent forms decoded to bytes
    QList<std::pair<QByteArray, QByteArray>> entetes = {};
    QByteArray corps = {};
    QByteArray adresse = {}; // as it was asked

    QByteArray champ(const char *nom) const;
    bool aChamp(const char *nom) const;
    QByteArray entete(const char *nom) const;
};

struct Reponse
{
    int statut = 200;
    QByteArray type = "text/plain; charset=utf-8";
    QByteArray corps = {};
    QList<std::pair<QByteArray, QByteArray>> entetes = {};
    int delai = 0;           // milliseconds before it is sent
    bool coupee = false;     // only half of it, then the connection ends
    QByteArray sansFin = {}; // follows again and again, until the client goes
};

// A small HTTP server on 127.0.0.1 for the test world.
class ServeurHTTP : public QObject
{
public:
    explicit ServeurHTTP(std::function<Reponse(const Demande &)> repondre, QObject *parent = nullptr);
    // Port 0 takes any free one.
    bool ecouter(quint16 port);
    // Takes over a socket that listens.
    bool reprendre(int prise) { return m_serveur.setSocketDescriptor(prise); }
    // Serves a connection that another server took, as one that is enciphered.
    void accueillir(QTcpSocket *client);
    quint16 port() const { return m_serveur.serverPort(); }
    int connexions() const { return m_connexions; } // since it listens

private:
    QTcpServer m_serveur;
    int m_connexions = 0;
    std::function<Reponse(const Demande &)> m_repondre;
};

QByteArray decoderPourcents(QByteArray texte);
