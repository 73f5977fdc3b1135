#include "tests/support/serveurEssais.h"

#include "platform/Reglages.h"
#include "platform/ServeurBase.h"
#include "querystores/SQL_communs.h"
#include "querystores/schemas.h"

#include <QTemporaryDir>

#include <unistd.h>

// Where the run's server is written down. The server itself lies outside the build tree, which user
// postgres may be unable to enter.
static const Reglages NOTE(FICHIER_SERVEUR);

void demarrerServeurEssais()
{
    // CTest is the parent of this program. Two runs in one build tree would take each other's server away.
    QFile autre("/proc/" + NOTE.lire("ctest", "0") + "/comm");
    if (autre.open(QIODevice::ReadOnly) && autre.readAll().trimmed() == "ctest" &&
        NOTE.lire("ctest").toLongLong() != ::getppid())
        throw Erreur("Another run of tests uses this build tree");
    if (const QString ancien = NOTE.lire("dossier"); !ancien.isEmpty()) {
        ServeurBase(ancien, ServeurBase::Essai).arreter();
        QDir(ancien).removeRecursively();
    }

    QTemporaryDir dossier(QDir::tempPath() + "/korvel-essais-");
    dossier.setAutoRemove(false);
    NOTE.ecrire("ctest", QString::number(::getppid()));
    NOTE.ecrire("dossier", dossier.path());
    const AccesBase acces = ServeurBase(dossier.path(), ServeurBase::Essai).demarrer();
    NOTE.ecrire("port", QString::number(acces.port));
    NOTE.ecrire("motdepasse", acces.motDePasse);

    ParamsConnexion modele = serveurEssais();
    modele.base = acces.base;
    TGestionZeltoConnction base(modele);
    CreerSchemaCommun(base);
    // Else the workbench would ask about the statistics in the middle of a test.
    base.ExecSQL(SQL_communs::ecrire_parametre,
                 Valeurs().texte("NOM", "FeedBackUtilisateursAnonyme").texte("VALEUR", "NON"));
}

void arreterServeurEssais()
{
    if (NOTE.lire("ctest").toLongLong() != ::getppid())
        return;
    const QString dossier = NOTE.lire("dossier");
    ServeurBase(dossier, ServeurBase::Essai).arreter();
    QDir(dossier).removeRecursively();
    QFile::remove(FICHIER_SERVEUR);
}

ParamsConnexion serveurEssais()
{
    ParamsConnexion params;
    params.hote = "127.0.0.1";
    params.port = NOTE.lire("port", "0").toInt();
    params.motDePasse = NOTE.lire("motdepasse");
    params.base = "postgres";
    if (params.port == 0)
        throw Erreur("No database server: start this test with CTest");
    return params;
}

QString dossierEssais()
{
    return NOTE.lire("dossier");
}
