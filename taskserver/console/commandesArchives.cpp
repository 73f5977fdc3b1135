#include "taskserver/console/commandes.h"

#include "maintenance/ReglagesSauvegarde.h"
#include "maintenance/TDataKRV_SauvegardeRestauration.h"
#include "platform/dossiers.h"
#include "projects/TInfoEnvoisAutomatiqueMail.h"
#include "taskserver/TBack_action.h"
#include "taskserver/console/listesConsole.h"
#include "taskserver/queue/TGestionTacheNonAnalyse.h"

#include <QDeadlineTimer>
#include <QDir>
#include <QStandardPaths>

#include <future>

using namespace std::chrono_literals;

static const auto PATIENCE_A_LA_FIN = 30s; // for the archive under way when the task server ends

static QString nomCourt(const QString &nom)
{
    const QString fin = nom.mid(std::max(nom.lastIndexOf('\\'), nom.lastIndexOf(':')) + 1);
    return fin.size() < 30 ? fin : fin.left(27) + "...";
}

namespace {
// Archives that the task server writes or reads, one task after the other. The tray is silent meanwhile.
class SerieArchives
{
public:
    SerieArchives(ContexteConsole &c, TacheServeur tache, int nombre)
        : m_c(c), m_file(c.file()), m_progres(c), m_tache(tache), m_nombre(nombre)
    {
        if (nombre > 0 && sauvegardeEnIncident(c.base())) {
            c.Afficher("error = the automatic backup has failed: restart or delete its task in the task manager first");
            throw Erreur("the automatic backup is in an incident");
        }
        c.services.taire(true);
    }
    ~SerieArchives() { m_c.services.taire(false); }

    // Waits for the end of the next one. True when it succeeded.
    bool traiter(const QString &nom, const QString &demande)
    {
        ++m_rang;
        m_nom = nomCourt(nom);
        MoteurEntretien::Resultat fin = demander(demande);
        // Another backup runs. One that is in an incident may stay for days.
        while (fin.code == ARCHIVE_OCCUPE && !sauvegardeEnIncident(m_c.base())) {
            QThread::msleep(250);
            fin = demander(demande);
        }
        if (fin.code == (m_tache == TACHE_SVM ? SAUVEGARDE_REUSSIE : RESTAURATION_REUSSIE)) {
            montrer(100);
            if (!fin.avis.isEmpty())
                m_c.Afficher(nom + " : " + fin.avis);
            return true;
        }
        noterErreur(TDataKRV_SauvegardeRestauration::GetCodesErreur(fin.code), fin.cause);
        return false;
    }

    void noterErreur(const QString &code, const QString &cause)
    {
        m_erreurs << QString::number(m_rang) + ':' + code;
        m_causes << m_nom + " : " + cause;
    }

    // Why some failed; empty after a success.
    QString conclure()
    {
        if (!m_erreurs.isEmpty())
            m_c.Afficher("error = " + m_erreurs.join('/'));
        return m_causes.join(" / ");
    }

private:
    MoteurEntretien::Resultat demander(const QString &demande)
    {
        m_c.continuer();
        const auto promesse = std::make_shared<std::promise<MoteurEntretien::Resultat>>();
        const auto pourcent = std::make_shared<std::atomic<int>>(0);
        std::future<MoteurEntretien::Resultat> resultat = promesse->get_future();
        TGestionTacheNonAnalyse *const serveur = m_c.services.tachesServeur;
        serveur->demander(m_tache, demande,
                          {.fin = [promesse](const MoteurEntretien::Resultat &fin) { promesse->set_value(fin); },
                           .RestaurerCommeCopie = false});
        QDeadlineTimer patience(QDeadlineTimer::Forever);
        for (montrer(0); resultat.wait_for(100ms) != std::future_status::ready; montrer(*pourcent)) {
            m_file.executer([=, tache = m_tache](SourceRequetes &) { *pourcent = serveur->GetProgression(tache); });
            if (m_c.arretDemande() && patience.isForever())
                patience.setRemainingTime(PATIENCE_A_LA_FIN);
            if (patience.hasExpired())
                m_c.continuer();
        }
        return resultat.get();
    }

    void montrer(int pourcent)
    {
        m_progres(QString("%1 in progress - %2/%3 - ")
                      .arg(m_tache == TACHE_SVM ? "export" : "import")
                      .arg(m_rang)
                      .arg(m_nombre) +
                  m_nom + QString("(%1%)").arg(pourcent));
    }

    ContexteConsole &m_c;
    TBack_action &m_file;
    ContexteConsole::Progres m_progres;
    const TacheServeur m_tache;
    const int m_nombre;
    int m_rang = 0;
    QString m_nom;
    QStringList m_erreurs, m_causes;
};
} // namespace

// `travail` returns what went wrong on its way.
static void tenter(ContexteConsole &c, const QString &quoi, const std::function<QString()> &travail)
{
    QString echecs;
    try {
        echecs = travail();
    } catch (const Erreur &) {
        c.Afficher("error = unable to " + quoi);
        throw;
    }
    if (!echecs.isEmpty())
        throw Erreur(echecs);
}

// ---- Export

static QString NomFichierProjet(const TProjetConsole &projet, QSet<QString> &pris)
{
    QString nom = NomFichierSur(QString(projet.nom).replace('/', ' '));
    while (nom.isEmpty() || pris.contains(nom))
        nom = (nom + QString(" (%1)").arg(projet.id)).trimmed();
    pris << nom;
    return nom + ".zsvp";
}

static bool SupprimerVersCorbeille(const QString &chemin)
{
    // Where it can't make a recycle bin, Qt takes the working folder for one and reports a success.
    const QDir donnees(QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation));
    QDir().mkpath(donnees.path());
    donnees.mkdir("Trash", QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    return QFileInfo(donnees.filePath("Trash")).isDir() && QFile::moveToTrash(chemin);
}

static QString ExporterProjets(ContexteConsole &c, const QList<TProjetConsole> &projets, const QString &dossier)
{
    SerieArchives serie(c, TACHE_SVM, projets.size());
    if (QFileInfo::exists(dossier) && !SupprimerVersCorbeille(dossier)) {
        c.Afficher("error = unable to move " + dossier + " to the recycle bin");
        throw Erreur("former archives in " + dossier);
    }
    if (!QDir().mkpath(dossier))
        throw Erreur("unable to create " + dossier);
    QSet<QString> noms;
    for (const TProjetConsole &projet : projets)
        serie.traiter(projet.nom, QString::number(projet.id) + '/' + dossier + '/' + NomFichierProjet(projet, noms));
    return serie.conclure();
}

bool ExporterTousProjets(ContexteConsole &c, const QString &)
{
    QList<TProjetConsole> projets;
    tenter(c, "get projects", [&] {
        projets = TGestionnaireProjetConsole::Charger(c.base());
        return QString();
    });
    tenter(c, "export projects", [&] { return ExporterProjets(c, projets, dossierDonnees() + "vuzir"); });
    return true;
}

// ---- Import

// By name. A folder whose name fits the mask is searched too, unless it is a link.
static QList<QFileInfo> ListerFichiers(const QString &dossier, const QString &masque)
{
    QList<QFileInfo> fichiers;
    for (const QFileInfo &entree :
         QDir(dossier).entryInfoList({masque}, QDir::Files | QDir::Dirs | QDir::NoDotAndDotDot, QDir::Name)) {
        if (!entree.isDir())
            fichiers << entree;
        else if (!entree.isSymLink())
            fichiers << ListerFichiers(entree.filePath(), masque);
    }
    return fichiers;
}

static QString ImporterProjets(ContexteConsole &c, const QString &dossier, bool supprimer)
{
    const QList<QFileInfo> archives = ListerFichiers(dossier, "*.zsvp");
    TBack_action &file = c.file();
    file.importProjetsEnCours = true;
    const auto reprendre = qScopeGuard([&file] {
        file.importProjetsEnCours = false;
        file.lancerFile();
    });
    SerieArchives serie(c, TACHE_RST, archives.size());
    for (const QFileInfo &archive : archives) {
        QFile fichier(archive.filePath());
        if (!serie.traiter(archive.fileName(), archive.filePath()))
            continue;
        if (supprimer && !fichier.remove())
            serie.noterErreur("imported but not deleted", fichier.errorString());
    }
    return serie.conclure();
}

bool ImporterTousProjets(ContexteConsole &c, const QString &)
{
    tenter(c, "import projects", [&] { return ImporterProjets(c, dossierDonnees() + "sauvegarde", false); });
    return true;
}

bool ImporterTousProjetsEtSupprimer(ContexteConsole &c, const QString &)
{
    tenter(c, "import projects", [&] { return ImporterProjets(c, dossierDonnees() + "sauvegarde", true); });
    return true;
}
