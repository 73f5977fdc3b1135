#pragma once

#include "runtime/chiffrement.h"

#include <QPointer>
#include <QTcpSocket>

#include <functional>

// The links between the suite's programs carry one message a line: a two-digit code and fields joined by "#",
// enciphered as a whole. A server ends its lines with TAB CR LF, a client with CR LF. Whoever connects is greeted
// with "00000", the only plain line.
struct FormatLien
{
    static FormatLien serveur(const QString &phrase) { return {phrase, "\t\r\n", '\n', 60'000, false}; }
    static FormatLien client(const QString &phrase) { return {phrase, "\r\n", '\t', 650'536, true}; }

    QByteArray ligne(int code, const QString &texte) const;

    QString phrase;     // of the key
    QByteArray fin;     // of the lines that this end writes
    char finRecue;      // of those that it reads
    int limite;         // bytes; after a longer line the connection closes
    bool accueilIgnore; // passes over "00000" instead of finding it unreadable
};

// The fields of a message. The last of them runs to the end and may itself hold "#".
class ChampsLien
{
public:
    ChampsLien(const QString &texte, int nombre);
    QString texte(int i) const { return m_champs.value(i); } // empty where the message is too short
    int entier(int i) const;                                 // throws when it is no number

private:
    QStringList m_champs;
};

// One end of a connection, on the main thread.
class Lien : public QObject
{
    Q_OBJECT
public:
    // Takes the socket over. One that connects afterwards is closed at once when the server is another user's.
    Lien(QTcpSocket *socket, const FormatLien &format, QObject *parent = nullptr);

    // Gets each message in its order, with code 0 for a line that can't be read. No message comes while another is
    // handled: who wants to ask the user something does it later, from a timer. What it throws is logged.
    std::function<void(int code, const QString &texte)> traiter;

    bool ouvert() const { return m_socket->state() == QAbstractSocket::ConnectedState; }
    void envoyer(int code, const QString &texte = {}) { ecrire(m_format.ligne(code, texte)); }
    void ecrire(const QByteArray &ligne); // a finished one: what goes to many is enciphered once
    void fermer();                        // what was sent still goes out, what came in is dropped

signals:
    void ferme();

private:
    void verifierServeur();
    void lire();
    void traiterLigne(QByteArray ligne);

    QTcpSocket *m_socket;
    const FormatLien m_format;
    QByteArray m_recu;
    qsizetype m_vu = 0; // so much of it holds no line end
    bool m_lecture = false;
    bool m_fini = false;
};
