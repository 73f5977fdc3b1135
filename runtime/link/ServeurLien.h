#pragma once

#include "runtime/link/Lien.h"

#include <QTcpServer>
#include <QTimer>

// The server's end of a link, on 127.0.0.1. A connection that comes from another user or sends something unreadable is
// closed; the others are served on. A client that closes before it is greeted has no user any more, and isn't heard.
class ServeurLien : public QObject
{
    Q_OBJECT
public:
    // Port 0 takes a free one.
    ServeurLien(quint16 port, const QString &phrase, QObject *parent = nullptr);

    std::function<void(Lien &lien, int code, const QString &texte)> traiter;

    // While another program holds the port it tries again every 450 ms.
    void ecouter();
    void fermer();
    quint16 port() const { return m_serveur.serverPort(); }
    const QList<Lien *> &liens() const { return m_liens; }
    const FormatLien &format() const { return m_format; }

signals:
    void ferme(Lien *lien); // it is freed after this

private:
    void accueillir();

    const quint16 m_port;
    const FormatLien m_format;
    QTcpServer m_serveur;
    QTimer m_reprise;
    QList<Lien *> m_liens;
    bool m_signale = false;
};
