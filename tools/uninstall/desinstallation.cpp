#include "tools/uninstall/desinstallation.h"

#include "platform/Erreur.h"
#include "platform/ServeurBase.h"
#include "platform/programme.h"
#include "resources/texts/texteDesinstallation.h"
#include "tools/uninstall/effacer.h"

#include <QDir>
#include <QProcess>

std::optional<Installation> installationARetirer(const QString &dossier, const QString &argument)
{
    const std::optional<Installation> installation = Installation::lire(dossier);
    if (!installation || installation->version.isEmpty() || !QFileInfo(installation->dossier() + "Korvel4").isFile() ||
        (!argument.isEmpty() && cheminReel(argument) != cheminReel(dossier)))
        return {};
    return installation;
}

QString DossierDonnees()
{
    const QString dossier = ServeurBase::dossierDeLaSuite();
    return QFile::exists(dossier + "/acces.ini") && QFile::exists(dossier + "/donnees/PG_VERSION") ? dossier
                                                                                                   : QString();
}

void terminerLaSuite()
{
    for (const QString &programme : programmesDeLaSuite())
        terminerProgramme(programme);
}

QStringList supprimerProgrammes(const Installation &installation)
{
    const QString dossier = installation.dossier().mid(installation.prefixe.size());
    QList<TraceSuite> traces;
    QStringList dossiers{dossier.chopped(1)};
    for (const QString &fichier : installation.fichiers) {
        traces.append({installation.prefixe, fichier});
        for (QString parent = fichier; (parent = parent.section('/', 0, -2)).startsWith(dossier);)
            dossiers << parent;
    }
    dossiers.removeDuplicates();
    std::ranges::sort(dossiers, std::greater()); // the inner ones first
    for (const QString &vide : dossiers)
        traces.append({installation.prefixe, vide, TraceSuite::DOSSIER});
    traces.append({installation.prefixe, "lib/.korvel-neuf", TraceSuite::ARBRE}); // of an installer that was killed
    return effacerTraces(traces);
}

QStringList supprimerProgrammesEnAdministrateur(const Installation &installation)
{
    QProcess second;
    second.start("pkexec", {installation.dossier() + "uninstall", ARGUMENT_PROGRAMMES});
    if (!second.waitForFinished(-1) || second.exitStatus() != QProcess::NormalExit || second.exitCode() != 0)
        throw Erreur(texteDesinstallation::sansDroits());
    return QString::fromUtf8(second.readAllStandardOutput()).split('\n', Qt::SkipEmptyParts);
}

QStringList supprimerLaSuite(const Installation &installation)
{
    const QString base = DossierDonnees();
    if (!ServeurBase().arreter())
        throw Erreur(texteDesinstallation::serviceEnMarche());
    const QStringList restes = installation.modifiable() ? supprimerProgrammes(installation)
                                                         : supprimerProgrammesEnAdministrateur(installation);
    return restes + effacerTraces(tracesUtilisateur(base));
}
