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
    QString commande = argument(dossierProgramme() + "Korvel_back");
    if (!korvelHome().isEmpty())
        commande = "env " + argument("KORVEL_HOME=" + korvelHome()) + ' ' + commande;
    QDir().mkpath(QFileInfo(fichierDemarrageAuto()).path());
    remplacerFichier(fichierDemarrageAuto(),
                     ("[Desktop Entry]\nType=Application\nName=Korvel\nExec=" + commande + '\n').toUtf8());
}
