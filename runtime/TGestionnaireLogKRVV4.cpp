#include "runtime/TGestionnaireLogKRVV4.h"

#include "platform/dossiers.h"
#include "platform/programme.h"
#include "runtime/chiffrement.h"

#include <QCoreApplication>
#include <QDateTime>
#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QJsonDocument>
#include <QJsonObject>

#include <unistd.h>

TGestionnaireLogKRVV4 &gestionnaireLog()
{
    // Never destroyed: threads may log until the very end.
    static auto *const journal =
        new TGestionnaireLogKRVV4(QFileInfo(QCoreApplication::applicationFilePath()).fileName(),
                                  {dossierReglages(), dossierProgramme()}, dossierJournaux());
    return *journal;
}

void writeLog(const QString &texte, CanalLog canal)
{
    gestionnaireLog().writeLog(texte, canal);
}

bool canalOuvert(CanalLog canal)
{
    return gestionnaireLog().canaux[canal];
}

TGestionnaireLogKRVV4::TGestionnaireLogKRVV4(const QString &programme, const QStringList &reglages,
                                             const QString &journaux)
    : m_programme(programme), m_dossier(journaux + "logs_" + programme + '/')
{
    lireConfiguration(reglages);
}

void TGestionnaireLogKRVV4::lireConfiguration(const QStringList &reglages)
{
    static const std::pair<const char *, CanalLog> cles[] = {
        {"LOG_Basique", LOG_Basique},
        {"LOG_Err_Spooler", LOG_Err_Spooler},
        {"LOG_Full_Spooler", LOG_Full_Spooler},
        {"LOG_Threads_Spooler", LOG_Threads_Spooler},
        {"LOG_FTP", LOG_FTP},
        {"LOG_Analytics", LOG_Analytics},
        {"LOG_Err_SQL", LOG_Err_SQL},
        {"LOG_Full_SQL", LOG_Full_SQL},
        {"LOG_gestionnaire_cookies", LOG_gestionnaire_cookies},
        {"LOG_WebMasterTools", LOG_WebMasterTools},
        {"LOG_tcp", LOG_tcp},
        {"LOG_Err_Crawler", LOG_Err_Crawler},
        {"LOG_Full_Crawler", LOG_Full_Crawler},
    };
    for (const QString &dossier : reglages) {
        QFile fichier(dossier + "logFile.json");
        if (!fichier.open(QIODevice::ReadOnly))
            continue;
        const QJsonObject objet = QJsonDocument::fromJson(fichier.readAll()).object()[m_programme].toObject();
        for (const auto &[cle, canal] : cles) {
            const QJsonValue valeur = objet[QLatin1String(cle)];
            canaux[canal] = valeur.toBool() || valeur.toString().compare("true", Qt::CaseInsensitive) == 0;
        }
        return;
    }
}

void TGestionnaireLogKRVV4::writeLog(const QString &texte, int canal)
{
    if (canal >= 0 && canal < int(canaux.size()) && canaux[canal])
        ajouterLigne(texte, getFichierLog());
}

// Logs hold addresses and names of the user's projects: only he reads them.
static bool ouvrir(QFile &fichier, QIODevice::OpenMode mode)
{
    return QDir().mkpath(QFileInfo(fichier.fileName()).path()) && fichier.open(mode) &&
           fichier.setPermissions(QFile::ReadOwner | QFile::WriteOwner);
}

void TGestionnaireLogKRVV4::ajouterLigne(const QString &texte, const QString &fichier)
{
    const QString ligne = QString("%1(%2) : %3")
                              .arg(QDateTime::currentDateTime().toString("dd-MM-yy HH:mm:ss.zzz"))
                              .arg(gettid())
                              .arg(texte);
    QByteArray chiffree;
    try {
        static const Chiffre chiffre(phrase(Phrase::Journal));
        chiffree = chiffre.ChiffrerTexte(ligne).toLatin1();
    } catch (const std::exception &) {
        // The empty line shows that something is missing.
    }
    QMutexLocker verrou(&m_verrouLigne);
    if (QFile sortie(fichier); ouvrir(sortie, QIODevice::Append))
        sortie.write(chiffree + "\r\n");
}

void TGestionnaireLogKRVV4::sauverListe(const QStringList &lignes, const QString &fichier)
{
    QMutexLocker verrou(&m_verrouListe);
    if (QFile sortie(fichier); ouvrir(sortie, QIODevice::WriteOnly))
        for (const QString &ligne : lignes)
            sortie.write(ligne.toUtf8() + "\r\n");
}

QString TGestionnaireLogKRVV4::NomFichierValide(QString nom)
{
    for (QChar &c : nom)
        if (QStringView(u"/\\:*?\"<>|").contains(c))
            c = '-';
    // A file name has at most 255 bytes; the end, which tells kind and status, stays.
    while (nom.toUtf8().size() > 255)
        nom.remove(nom.size() / 2, 1);
    return nom;
}

void TGestionnaireLogKRVV4::logRequeteSpooler(const QStringList &lignes, const QString &moteur, int idor,
                                              const QString &mc, int prof, int status, GenreFichier fichier,
                                              GenreCopie copie, const QString &erreur)
{
    if ((copie != Erreurs && copie != Toutes) || !canaux[copie == Erreurs ? LOG_Err_Spooler : LOG_Full_Spooler])
        return;
    const QString nom = QDateTime::currentDateTime().toString("yy-MM-dd_HH:mm:ss") + '_' + moteur + " (" +
                        QString::number(idor) + ")_mc=" + mc + "_prof=" + QString::number(prof) +
                        "_status=" + QString::number(status) + (copie == Erreurs ? "_error=" + erreur : QString()) +
                        (fichier == Html   ? ".html"
                         : fichier == Json ? ".json"
                                           : ".log");
    sauverListe(lignes, getDossierSpooler() + (copie == Erreurs ? "error/" : "full/") + NomFichierValide(nom));
}

void TGestionnaireLogKRVV4::logPageCrawler(const QStringList &page, const QStringList &entetes, GenreCopie copie,
                                           int status, const QString &ip)
{
    if ((copie != CrawlerErreurs && copie != CrawlerToutes) || !canaux[copie])
        return;
    const QString nom = "date=" + QDateTime::currentDateTime().toString("yyyy-MM-dd_HH:mm:ss") + "_ip=" + ip +
                        "_status=" + QString::number(status) + ".html";
    sauverListe(entetes + page,
                getDossierCrawler() + (copie == CrawlerErreurs ? "error/" : "full/") + NomFichierValide(nom));
}

void TGestionnaireLogKRVV4::logPageWebMasterTools(const QStringList &lignes, const QString &mode, const QString &index,
                                                  const QString &premiere)
{
    if (canaux[LOG_WebMasterTools])
        sauverListe(QStringList(premiere) + lignes,
                    getDossierWebMasterTools() + NomFichierValide("mode_" + mode + '_' + index + ".html"));
}

void TGestionnaireLogKRVV4::logPageAnalytics(const QStringList &lignes, const QString &mode, const QString &index,
                                             const QString &premiere)
{
    if (canaux[LOG_Analytics])
        sauverListe(QStringList(premiere) + lignes,
                    getDossierAnalytics() + NomFichierValide("mode_" + mode + '_' + index + ".html"));
}
