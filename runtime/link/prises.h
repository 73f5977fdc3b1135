#pragma once

#include <QHostAddress>

#include <optional>

// Whose a TCP socket on 127.0.0.1 is, as the kernel knows it. Ports belong to the whole machine, so both ends of a link
// ask before they trust each other.
struct Prise
{
    uint utilisateur;
    quint64 noeud; // its inode

    bool estAMoi() const; // of the user who runs this program
    bool tenuePar(qint64 processus) const;
};

// None when nobody listens there.
std::optional<Prise> priseEnEcoute(quint16 port);
// The client's end of a connection. None once the client has closed it: then nobody can tell whose it was.
std::optional<Prise> priseDuClient(const QHostAddress &client, quint16 portClient, quint16 portServeur);
