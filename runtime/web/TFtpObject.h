#pragma once

#include <QSet>
#include <QStringList>

#include <memory>

class SessionCurl;

struct CompteFTP
{
    QString serveur;
    int port = 21;
    bool tls = false;    // required on both connections
    bool passif = false; // with TLS always: in active mode libcurl would send the files in the clear
    QString identifiant, motDePasse;
    QString chemin = "/"; // from the server's root, not from the login folder
};

// The FTP client; all its operations go over one login. They wait for the server, so they are not for the main thread;
// they end when their thread is interrupted. After `false`, Erreurs() tells why.
class TFtpObject
{
public:
    explicit TFtpObject(const CompteFTP &compte);
    ~TFtpObject();

    // Makes a folder, puts a file there, and removes both.
    bool TesterCompte();
    // `cible` lies below the account's folder, its parts parted by "/". Missing folders are made. Where the server lets
    // files be renamed, nobody sees half of one.
    bool Deposer(const QString &fichier, const QString &cible);

    QString Erreurs() const { return m_erreurs.join('\n'); }
    // The first of them is an answer 5xx that would be the same tomorrow.
    bool definitif() const { return m_definitif; }
    QString Journal() const { return m_journal.join('\n'); } // the end of the dialogue, without the password

private:
    bool connecter();
    bool creerDossier(const QString &dossier);
    bool commander(const QStringList &commandes);
    bool envoyer(const QString &fichier, const QString &cible);
    bool executer(const QString &cible);
    bool echouer(const QString &quoi);
    QString refusDeConnexion() const;
    QString refusDuFichier() const;

    const QByteArray m_adresse;
    const QString m_racine; // begins and ends with "/"
    const bool m_tls, m_actif;
    QStringList m_journal, m_erreurs;
    const std::unique_ptr<SessionCurl> m_session;
    QSet<QString> m_dossiers; // known to be there
    QString m_cause;          // of the last step that failed,
    int m_code = 0;           // and the number of its answer, if the server gave one
    bool m_commence = false;  // and whether it came while the file was on its way
    bool m_connecte = false, m_definitif = false, m_renommer = true;
};
