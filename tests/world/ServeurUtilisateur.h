#pragma once

#include "runtime/web/ClientSMTP.h"
#include "runtime/web/TFtpObject.h"

#include <QJsonObject>
#include <QProcess>
#include <QTemporaryDir>

// A real mail, FTP or proxy server on a port of its own. serveurs.py tells the kinds, accounts and faults.
class ServeurUtilisateur
{
public:
    // With TLS, its certificate becomes the trusted one.
    explicit ServeurUtilisateur(const QString &genre);
    ~ServeurUtilisateur() { arreter(); }
    static bool avecFTPS(); // ./test has unpacked the server

    void arreter();
    void demarrer(); // on the port that it had

    int port() const { return m_port; }
    QString chemin(const QString &fichier) const { return m_dossier.filePath(fichier); }
    CompteSMTP compteSMTP() const;
    CompteFTP compteFTP() const;

    QList<QJsonObject> mails() const;
    QStringList fichiers() const; // files and folders below the FTP root, sorted

private:
    const QString m_genre;
    QTemporaryDir m_dossier;
    QProcess m_processus;
    int m_port = 0;
};
