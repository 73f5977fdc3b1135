#include "taskserver/console/commandes.h"

#include "platform/Reglages.h"
#include "platform/programme.h"
#include "projects/TGestionProjets.h"
#include "projects/TGestionnaireParams.h"
#include "querystores/SQL_console.h"
#include "querystores/ouvrirBase.h"
#include "runtime/TGestionnaireLogKRVV4.h"
#include "taskserver/TBack_action.h"

#include <QCryptographicHash>

// ---- Logs

namespace {
using Log = TGestionnaireLogKRVV4;

struct TypeLog
{
    const char *nom;
    CanalLog canal;
    QString (Log::*dossier)() const = nullptr; // of the pages that it saves
};

const TypeLog TYPES_LOG[] = {
    {"basic", LOG_Basique},
    {"spooler error", LOG_Err_Spooler, &Log::getDossierSpooler},
    {"spooler full", LOG_Full_Spooler, &Log::getDossierSpooler},
    {"spooler threads", LOG_Threads_Spooler},
    {"ftp", LOG_FTP},
    {"analytics", LOG_Analytics, &Log::getDossierAnalytics},
    {"sql error", LOG_Err_SQL},
    {"sql full", LOG_Full_SQL},
    {"cookies", LOG_gestionnaire_cookies},
    {"webmastertools", LOG_WebMasterTools, &Log::getDossierWebMasterTools},
    {"tcp", LOG_tcp},
    {"crawler error", LOG_Err_Crawler, &Log::getDossierCrawler},
    {"crawler full", LOG_Full_Crawler, &Log::getDossierCrawler},
};
} // namespace

static bool changerLogs(ContexteConsole &c, const QString &type, bool actifs)
{
    bool connu = false;
    for (const TypeLog &log : TYPES_LOG)
        if (type == "all" || type == log.nom) {
            gestionnaireLog().canaux[log.canal] = actifs;
            connu = true;
        }
    if (!connu)
        c.Afficher("unknown log type " + type);
    return connu;
}

bool ActiverLogs(ContexteConsole &c, const QString &type)
{
    if (!changerLogs(c, type, true))
        return false;
    c.Afficher(type == "all" ? "all logs enabled" : "log " + type + " enabled");
    c.Afficher(FICHIER_DE_SORTIE + gestionnaireLog().getFichierLog());
    for (const TypeLog &log : TYPES_LOG)
        if (type == log.nom && log.dossier)
            c.Afficher("output drectory is " + (gestionnaireLog().*log.dossier)());
    return true;
}

bool DesactiverLogs(ContexteConsole &c, const QString &type)
{
    if (!changerLogs(c, type, false))
        return false;
    c.Afficher(type == "all"               ? "all logs disabled"
               : type == "spooler threads" ? "log spooler disabled disabled"
                                           : "log " + type + " disabled");
    return true;
}

bool ViderLogReq(ContexteConsole &c, const QString &)
{
    c.Afficher("processing...");
    c.base().ExecSQL(SQL_console::vider_requetes);
    return true;
}

// ---- Settings

bool SuspendreVJX(ContexteConsole &c, const QString &)
{
    if (!c.services.suspendreCredits)
        throw Erreur("the queue is not started");
    c.services.suspendreCredits();
    c.Afficher("vjx temporarily disabled");
    return true;
}

bool ChoisirLangue(ContexteConsole &c, const QString &code)
{
    if (code != "fr" && code != "en") {
        c.Afficher("unknown language \"" + code + '"');
        return false;
    }
    Reglages::utilisateur().ecrire("lng", code == "fr" ? "fr-FR" : "en-GB");
    c.Afficher(QString("from the next restart, Korvel will be in ") + (code == "fr" ? "French" : "English"));
    return true;
}

bool ForcerAnalytics(ContexteConsole &c, const QString &mot)
{
    if (mot != "on" && mot != "off") {
        c.Afficher(COMMANDE_INCONNUE);
        return false;
    }
    TGestionnaireParams(c.base()).SetParam("forcerAnalytics", mot.toUpper(), true);
    return true;
}

bool RestaurerBase(ContexteConsole &c, const QString &)
{
    try {
        // The suite's own database may be the very thing that doesn't open.
        const std::shared_ptr<TGestionZeltoConnction> serveur = c.services.base ? c.services.base : demarrerBase();
        ConnexionPrivee entree(*serveur, "postgres");
        if (!ExisteBaseBackup(entree, serveur->params().base))
            throw Erreur("there is no backup database");
        lancerProgramme("KRV_RESTAURATION", {"krvglobalbackup", "1"});
    } catch (const Erreur &erreur) {
        c.Afficher("error = " + erreur.texte());
        return false;
    }
    c.services.quitter();
    return true;
}

// ---- Running reports

static QString cleAction(const IdsRapport &ids)
{
    const QString texte = QString("%1-%2-%3").arg(ids.projet).arg(ids.profil).arg(ids.rapport);
    return QCryptographicHash::hash(texte.toLatin1(), QCryptographicHash::Md5).toHex().toUpper();
}

bool AfficherRapportsEnCours(ContexteConsole &c, const QString &)
{
    static const QStringList GENRES{"POS", "LEAD", "NOT", "PRES", "PAGE", "SITE", "GGA"};
    QList<TactionEnCours> actions;
    c.surLaFile([&] { actions = c.file().tachesEnCours(); });
    for (const TactionEnCours &action : actions)
        c.Afficher((action.enPause ? "= " : "> ") + QStringList{action.nomProjet, action.nomProfil,
                                                                GENRES.value(int(action.genre), "OTHER"),
                                                                cleAction(action.ids)}
                                                        .join(" - "));
    c.Afficher(QString("OngoingReportsCount = %1").arg(actions.size()));
    return true;
}

bool SupprimerRapportEnCours(ContexteConsole &c, const QString &cle)
{
    bool trouve = false;
    c.surLaFile([&] { // in one go, or the report might end in between
        for (const TactionEnCours &action : c.file().tachesEnCours())
            if (cleAction(action.ids) == cle.toUpper()) {
                trouve = true;
                c.Afficher("ongoing reports found");
                return c.file().traiterMaintenant({TPileActionRetour::SUPPRIMER, action.ids, action.creation});
            }
    });
    if (!trouve)
        c.Afficher("unable to find ongoing analysis");
    return trouve;
}
