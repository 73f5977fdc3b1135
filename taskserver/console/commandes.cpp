#include "taskserver/console/commandes.h"

#include "runtime/noterException.h"

namespace {
enum Accord { EXACT, DEBUT };

// The first row that fits is taken.
const struct
{
    const char *mots;
    Accord accord;
    CommandeConsole *routine;
} COMMANDES[] = {
    {"export logreq as csv file", EXACT, ExporterLogReq},
    {"clear logreq", EXACT, ViderLogReq},
    {"display empty destination mail field for planned exportations", EXACT, AfficherDestinatairesVides},
    {"enable all logs", EXACT, [](ContexteConsole &c, const QString &) { return ActiverLogs(c, "all"); }},
    {"enable logs ", DEBUT, ActiverLogs},
    {"disable all logs", EXACT, [](ContexteConsole &c, const QString &) { return DesactiverLogs(c, "all"); }},
    {"disable logs ", DEBUT, DesactiverLogs},
    {"enable vjx permanently ", DEBUT, ActiverVJX},
    {"disable vjx permanently ", DEBUT, DesactiverVJX},
    {"disable vjx temporarily", EXACT, SuspendreVJX},
    {"set language ", DEBUT, ChoisirLangue},
    {"restore backup database", EXACT, RestaurerBase},
    {"display project list", EXACT, AfficherProjets},
    {"display profile list for project ", DEBUT, AfficherProfils},
    {"clear analytics for ", DEBUT, ViderAnalytics},
    {"export all projects", EXACT, ExporterTousProjets},
    {"import all projects", EXACT, ImporterTousProjets},
    {"import all projects then delete input files", EXACT, ImporterTousProjetsEtSupprimer},
    {"display ongoing reports", EXACT, AfficherRapportsEnCours},
    {"delete ongoing reports ", DEBUT, SupprimerRapportEnCours},
    {"display keyword count for all performance and concurrence analysis", EXACT, CompterMotsCles},
    {"delete reports older than ", DEBUT, SupprimerRapportsAnciens},
    {"unplan all reports for ", DEBUT, DeplanifierRapports},
    {"delete performance reports with no positions newer than ", DEBUT, SupprimerRapportsSansPositions},
    {"recalculate score ", DEBUT, RecalculerScore},
    {"force analytics ", DEBUT, ForcerAnalytics},
    {"export all keywords as csv file", EXACT, ExporterMotsCles},
    {"setup profiles scheduling by ", DEBUT, ParametrerEnvois},
    {"update scheduling for profile ", DEBUT, ReplanifierProfil},
    {"force main site to https for all projects", DEBUT, ForcerSiteHttps},
};

bool executer(ContexteConsole &c, const QString &ligne)
{
    c.continuer();
    for (const auto &[mots, accord, routine] : COMMANDES)
        if (accord == EXACT ? ligne == mots : ligne.startsWith(mots))
            return routine(c, QString(ligne).remove(mots));
    c.Afficher(COMMANDE_INCONNUE);
    return false;
}
} // namespace

bool ExecuterCommande(ContexteConsole &c, const QString &ligne)
{
    const QString commande = ligne.toLower();
    c.Afficher("command = " + commande);
    bool reussie = false;
    QString raison;
    try {
        reussie = executer(c, commande);
    } catch (const std::exception &erreur) {
        raison = QString::fromUtf8(erreur.what());
        noterEchec("TFormConsole.ExecuterCommande", erreur);
    }
    c.Afficher(reussie ? "status = success" : COMMANDE_EN_ERREUR);
    if (!raison.isEmpty())
        c.Afficher("reason = " + raison);
    c.Afficher("end.");
    return reussie;
}
