#pragma once

#include <QMutex>
#include <QString>
#include <QStringList>

#include <array>
#include <atomic>

// Numbers of the log's channels. Each is switched on by its key in logFile.json.
enum CanalLog {
    LOG_Basique = 0,
    LOG_Err_Spooler = 1,
    LOG_Full_Spooler = 2,
    LOG_Threads_Spooler = 3,
    LOG_FTP = 4,
    LOG_Analytics = 5,
    LOG_Err_SQL = 6,
    LOG_Full_SQL = 7,
    LOG_gestionnaire_cookies = 8,
    LOG_WebMasterTools = 9,
    LOG_tcp = 11,
    LOG_Err_Crawler = 12,
    LOG_Full_Crawler = 13,
};

// Writes a line to the program's log when the channel is on. Any thread may call it; it never throws.
void writeLog(const QString &texte, CanalLog canal = LOG_Basique);

// True when a line of this channel would be written: for texts that cost something to build.
bool canalOuvert(CanalLog canal);

// The program's log: one enciphered line a record, and folders of saved pages. Nothing is created on disk
// before there is something to write, and no operation ever reports an error: a lost line is just lost.
class TGestionnaireLogKRVV4
{
public:
    // Reads logFile.json from the first of these folders that has one; logs lie below `journaux`.
    TGestionnaireLogKRVV4(const QString &programme, const QStringList &reglages, const QString &journaux);

    std::array<std::atomic<bool>, 14> canaux{}; // the task server's console changes them

    void writeLog(const QString &texte, int canal);
    void ajouterLigne(const QString &texte, const QString &fichier);
    void sauverListe(const QStringList &lignes, const QString &fichier);

    enum GenreFichier { Html = 0, Json = 1, Texte = 2 };
    enum GenreCopie { Erreurs = 1, Toutes = 2, CrawlerErreurs = LOG_Err_Crawler, CrawlerToutes = LOG_Full_Crawler };
    // A copy of a result page, when the channel of its kind is on.
    void logRequeteSpooler(const QStringList &lignes, const QString &moteur, int idor, const QString &mc, int prof,
                           int status, GenreFichier fichier, GenreCopie copie, const QString &erreur = {});
    void logPageCrawler(const QStringList &page, const QStringList &entetes, GenreCopie copie, int status,
                        const QString &ip);
    void logPageWebMasterTools(const QStringList &lignes, const QString &mode, const QString &index,
                               const QString &premiere);
    // The same for the replies of the Analytics reader, on its own channel and folder.
    void logPageAnalytics(const QStringList &lignes, const QString &mode, const QString &index,
                          const QString &premiere);

    QString getDossierLogs() const { return m_dossier; }
    QString getFichierLog() const { return m_dossier + "exe/" + m_programme + ".log"; }
    QString getDossierSpooler() const { return m_dossier + "spooler/"; }
    QString getDossierCrawler() const { return m_dossier + "crawler/"; }
    QString getDossierAnalytics() const { return m_dossier + "analytics/"; }
    QString getDossierWebMasterTools() const { return m_dossier + "webmastertools/"; }

    static QString NomFichierValide(QString nom);

private:
    void lireConfiguration(const QStringList &reglages);

    QString m_programme, m_dossier;
    QMutex m_verrouLigne, m_verrouListe;
};

// The one of this program.
TGestionnaireLogKRVV4 &gestionnaireLog();
