#include "taskserver/delivery/FichiersLivraison.h"

#include "platform/dossiers.h"
#include "platform/programme.h"
#include "querystores/SQL_backoffice.h"
#include "resources/texts/screens/TextesEnvoi.h"
#include "resources/texts/screens/TextesLivraison.h"
#include "runtime/chiffrement.h"

#include <QDeadlineTimer>
#include <QDirIterator>
#include <QProcess>
#include <QThread>

#include <signal.h>
#include <sys/prctl.h>

using Envoi = TInfoEnvoisAutomatiqueMail;

static constexpr int SORTIE_ECRIT = 15;

// With its date: a restored database gives the same ids to other reports. dossiersDesLivraisons() knows this form.
FichiersLivraison::FichiersLivraison(const Livraison &livraison)
    : m_ids(livraison.ids), m_dossier(dossierLivraisons() + QString("%1-%2-%3-%4")
                                                                .arg(m_ids.projet)
                                                                .arg(m_ids.profil)
                                                                .arg(m_ids.rapport)
                                                                .arg(livraison.creation.toString("yyyyMMddHHmmss")))
{
}

QString FichiersLivraison::rapport() const
{
    const QFileInfoList fichiers = QDir(m_dossier).entryInfoList(QDir::Files);
    return fichiers.isEmpty() ? QString() : fichiers.first().filePath();
}

QStringList FichiersLivraison::tous() const
{
    QStringList chemins;
    for (QDirIterator fichier(m_dossier, QDir::Files, QDirIterator::Subdirectories); fichier.hasNext();)
        chemins << QDir(m_dossier).relativeFilePath(fichier.next());
    std::stable_partition(chemins.begin(), chemins.end(), [](const QString &chemin) { return chemin.contains('/'); });
    return chemins;
}

void FichiersLivraison::garderSeulement(const QList<Livraison> &livraisons)
{
    QStringList gardes;
    for (const Livraison &livraison : livraisons)
        if (!livraison.abandonnee())
            gardes << FichiersLivraison(livraison).dossier();
    for (const QString &nom : dossiersDesLivraisons())
        if (const QString dossier = dossierLivraisons() + nom; !gardes.contains(dossier))
            QDir(dossier).removeRecursively();
}

static int feuilleDuModele(SourceRequetes &base, const IdsRapport &ids, const Envoi &envoi)
{
    const bool commun = envoi.idProjetModele == PROJET_SERVEUR;
    TZeltoQuery modele =
        base.Open(SQL_backoffice::feuille_du_modele, Valeurs()
                                                         .entier("IDPROJET", commun ? ids.projet : envoi.idProjetModele)
                                                         .booleen("COMMUN", commun)
                                                         .entier("IDU", envoi.idModeleExport));
    if (!modele.suivante())
        throw Erreur(TextesLivraison::modeleSupprime());
    return int(modele.entier("idcss"));
}

static void executer(const ProgrammeExport &programme, const QString &argument, const QString &attendu)
{
    QProcess processus;
    preparerProgramme(processus, "KRV_Export", {ChiffrerTexte(argument, phrase(Phrase::Argument))});
    if (!programme.chemin.isEmpty())
        processus.setProgram(programme.chemin);
    processus.setStandardOutputFile(QProcess::nullDevice());
    // After a crash of the task server it would write on, into the folder of the next attempt.
    processus.setChildProcessModifier([] { prctl(PR_SET_PDEATHSIG, SIGKILL); });
    processus.start();
    const QDeadlineTimer limite(programme.limite);
    while (processus.state() != QProcess::NotRunning && !processus.waitForFinished(100)) {
        if (limite.hasExpired() || QThread::currentThread()->isInterruptionRequested()) {
            processus.kill();
            processus.waitForFinished();
            throw Erreur(limite.hasExpired() ? TextesLivraison::exportTropLong() : TextesEnvoi::interrompu());
        }
    }
    const bool fini = processus.error() != QProcess::FailedToStart && processus.exitStatus() == QProcess::NormalExit;
    if (fini && processus.exitCode() == SORTIE_ECRIT && QFile::exists(attendu))
        return;
    const QString ligne = QString::fromUtf8(processus.readAllStandardError()).trimmed().section('\n', -1);
    if (fini && !ligne.isEmpty())
        throw Erreur(ligne);
    throw Erreur(remplir(TextesLivraison::exportEchoue(),
                         {{"CAUSE", fini ? QString("code %1").arg(processus.exitCode()) : processus.errorString()}}));
}

void FichiersLivraison::exporter(SourceRequetes &base, Genre genre, const Envoi &envoi,
                                 const ProgrammeExport &programme) const
{
    const int format = envoi.envoiFTP ? envoi.typeFTP : envoi.idModeleExport == -1 ? Envoi::CSV : Envoi::PDF;
    const int feuille = format == Envoi::CSV ? 1 : feuilleDuModele(base, m_ids, envoi);
    const IdsRapport ids{m_ids.projet, m_ids.profil, genre == Genre::ANS ? -1 : m_ids.rapport};
    const QString nom = NomFichierSur(GetNomFichierExport(base, ids, "1"));

    const QString provisoire = m_dossier + ".partiel",
                  fichier = provisoire + '/' + nom + '.' + FormatRapport::EXTENSIONS.value(format);
    const Erreur sansDossier(remplir(TextesLivraison::dossier(), {{"DOSSIER", m_dossier}}));
    if (!QDir(provisoire).removeRecursively() || !QDir().mkdir(provisoire))
        throw sansDossier;
    const QStringList champs{envoi.envoiFTP ? QString("AUTOFTP#%1").arg(format) : "AUTOPDF",
                             QString::number(ids.projet),
                             QString("%1/%2").arg(ids.profil).arg(ids.rapport),
                             QString::number(feuille),
                             codeProfil(genre),
                             fichier};
    executer(programme, champs.join('#'), fichier);
    if (!QDir(m_dossier).removeRecursively() || !QDir().rename(provisoire, m_dossier))
        throw sansDossier;
}
