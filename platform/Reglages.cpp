#include "platform/Reglages.h"

#include "platform/Erreur.h"
#include "platform/Verrou.h"
#include "platform/dossiers.h"
#include "platform/fichiers.h"
#include "resources/texts/screens/TextesErreurs.h"

#include <QFileInfo>

Reglages Reglages::utilisateur()
{
    return Reglages(dossierReglages() + "utilisateur.ini");
}

Reglages Reglages::machine()
{
    return Reglages(dossierMachine() + "machine.ini", !korvelHome().isEmpty());
}

static QList<QByteArray> lignes(const QString &chemin)
{
    QFile fichier(chemin);
    if (!fichier.exists())
        return {};
    if (!fichier.open(QIODevice::ReadOnly))
        throw Erreur(remplir(TextesErreurs::lecture(), {{"FICHIER", chemin}, {"CAUSE", fichier.errorString()}}));
    QByteArray contenu = fichier.readAll();
    if (contenu.startsWith("\xEF\xBB\xBF"))
        contenu.remove(0, 3);
    QList<QByteArray> resultat = contenu.replace("\r\n", "\n").split('\n');
    while (!resultat.isEmpty() && resultat.last().isEmpty())
        resultat.removeLast();
    return resultat;
}

static bool porte(const QByteArray &ligne, const QString &nom)
{
    const qsizetype egal = ligne.indexOf('=');
    return egal > 0 && QString::fromUtf8(ligne.left(egal)).trimmed().compare(nom, Qt::CaseInsensitive) == 0;
}

QString Reglages::lire(const QString &nom, const QString &defaut) const
{
    for (const QByteArray &ligne : lignes(m_chemin))
        if (porte(ligne, nom))
            return QString::fromUtf8(ligne.mid(ligne.indexOf('=') + 1));
    return defaut;
}

void Reglages::ecrire(const QString &nom, const QString &valeur) const
{
    if (valeur.contains('\n') || valeur.contains('\r') || nom.contains('=') || nom.contains('\n'))
        throw Erreur(remplir(TextesErreurs::reglageSurPlusieursLignes(), {{"NOM", nom}}));
    remplacer(nom, (nom + '=' + valeur).toUtf8());
}

void Reglages::effacer(const QString &nom) const
{
    remplacer(nom, {});
}

void Reglages::remplacer(const QString &nom, const QByteArray &nouvelle) const
{
    const QString dossier = QFileInfo(m_chemin).path();
    QDir().mkpath(dossier);
    Verrou verrou(dossier);
    QByteArray contenu;
    bool placee = nouvelle.isEmpty();
    for (const QByteArray &ligne : lignes(m_chemin)) {
        if (!porte(ligne, nom))
            contenu += ligne + '\n';
        else if (!placee)
            contenu += nouvelle + '\n';
        placee |= porte(ligne, nom);
    }
    if (!placee)
        contenu += nouvelle + '\n';

    remplacerFichierSiChange(m_chemin, contenu, m_prive ? Droits::Prives : Droits::LisibleParTous);
}
