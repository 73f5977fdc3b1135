#include "platform/dossiers.h"

#include <QDir>
#include <QFileInfo>
#include <QStandardPaths>

#include <sys/stat.h>

QString cheminReel(const QString &chemin)
{
    const QString reel = QFileInfo(chemin).canonicalFilePath();
    return reel.isEmpty() ? QDir::cleanPath(chemin) : reel;
}

QString korvelHome()
{
    // Read once, so that a program that changes its working folder keeps its settings.
    static const QString home = [] {
        const QString valeur = qEnvironmentVariable("KORVEL_HOME");
        if (valeur.isEmpty())
            return valeur;
        const QString chemin = QDir::current().absoluteFilePath(valeur);
        QDir().mkpath(chemin);
        return cheminReel(chemin);
    }();
    return home;
}

static QString dossier(const char *variableXdg, const char *defaut)
{
    if (!korvelHome().isEmpty())
        return korvelHome() + '/';
    QString racine = qEnvironmentVariable(variableXdg);
    if (!QDir::isAbsolutePath(racine))
        racine = QDir::homePath() + '/' + defaut;
    const QString chemin = racine + "/korvel";
    QDir().mkpath(racine);
    ::mkdir(chemin.toLocal8Bit(), 0700);
    return chemin + '/';
}

QString dossierReglages()
{
    return dossier("XDG_CONFIG_HOME", ".config");
}

QString dossierDonnees()
{
    return dossier("XDG_DATA_HOME", ".local/share");
}

QString dossierLivraisons()
{
    const QString chemin = dossierDonnees() + "livraisons/";
    ::mkdir(chemin.toLocal8Bit(), 0700);
    return chemin;
}

QString dossierRapports()
{
    const QString racine =
        korvelHome().isEmpty() ? QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation) : korvelHome();
    QDir().mkpath(racine + "/rapports");
    return racine + "/rapports/";
}

QString dossierJournaux()
{
    return dossier("XDG_STATE_HOME", ".local/state");
}

QString dossierMachine()
{
    return korvelHome().isEmpty() ? "/etc/korvel/" : korvelHome() + '/';
}
