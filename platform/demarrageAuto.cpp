#include "platform/demarrageAuto.h"

#include "platform/Erreur.h"
#include "platform/dossiers.h"
#include "platform/fichiers.h"
#include "platform/programme.h"
#include "resources/texts/screens/TextesErreurs.h"

#include <QCryptographicHash>
#include <QDir>
#include <QStandardPaths>

QString fichierDemarrageAuto()
{
    QString nom = "zelto-tessik";
    if (!korvelHome().isEmpty())
        nom += '-' + QCryptographicHash::hash(korvelHome().toUtf8(), QCryptographicHash::Sha256).toHex().left(8);
    return QStandardPaths::writableLocation(QStandardPaths::GenericConfigLocation) + "/autostart/" + nom + ".desktop";
}

// An argument as desktop entries quote it, whose values are escaped once more.
static QString argument(QString texte)
{
    for (const char *signe : {"\\", "\"", "`", "$"})
        texte.replace(signe, QString("\\") + signe);
    return '"' + texte.replace("\\", "\\\\").replace("%", "%%") + '"';
}

static QString programme()
{
    return argument(dossierProgramme() + "Korvel_back");
}

static QString ligneExec()
{
    const QString ici = korvelHome().isEmpty() ? QString() : "env " + argument("KORVEL_HOME=" + korvelHome()) + ' ';
    return "Exec=" + ici + programme();
}

bool LireDemarrageAuto()
{
    return QFile::exists(fichierDemarrageAuto());
}

void EcrireDemarrageAuto(bool actif)
{
    if (!actif) {
        QFile entree(fichierDemarrageAuto());
        if (!entree.remove() && entree.exists())
            throw Erreur(
                remplir(TextesErreurs::ecriture(), {{"FICHIER", entree.fileName()}, {"CAUSE", entree.errorString()}}));
        return;
    }
    QDir().mkpath(QFileInfo(fichierDemarrageAuto()).path());
    remplacerFichier(fichierDemarrageAuto(),
                     ("[Desktop Entry]\nType=Application\nName=Korvel\n" + ligneExec() + '\n').toUtf8());
}

void CorrigerDemarrageAuto()
{
    QFile entree(fichierDemarrageAuto());
    if (!entree.open(QIODevice::ReadOnly))
        return;
    // The other lines may be the desktop's: with "Hidden" it switches an entry off.
    QStringList lignes = QString::fromUtf8(entree.readAll()).split('\n');
    const qsizetype exec = lignes.indexOf(QRegularExpression("^Exec=.*"));
    if (exec < 0 || lignes[exec].contains(programme()))
        return;
    lignes[exec] = ligneExec();
    remplacerFichier(entree.fileName(), lignes.join('\n').toUtf8());
}
