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
    QByteArray contenu = lireFichier(chemin);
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
    ecrireEnsemble({{nom, valeur}});
}

void Reglages::ecrireEnsemble(const QList<std::pair<QString, QString>> &valeurs) const
{
    QList<std::pair<QString, QByteArray>> nouvelles;
    for (const auto &[nom, valeur] : valeurs) {
        if (valeur.contains('\n') || valeur.contains('\r') || nom.contains('=') || nom.contains('\n'))
            throw Erreur(remplir(TextesErreurs::reglageSurPlusieursLignes(), {{"NOM", nom}}));
        nouvelles.append({nom, (nom + '=' + valeur).toUtf8()});
    }
    remplacer(nouvelles);
}

void Reglages::effacer(const QString &nom) const
{
    remplacer({{nom, QByteArray()}});
}

// In the place of the first line of that name, else at the end.
static QList<QByteArray> avecLigne(const QList<QByteArray> &anciennes, const QString &nom, const QByteArray &nouvelle)
{
    QList<QByteArray> resultat;
    bool placee = nouvelle.isEmpty();
    for (const QByteArray &ligne : anciennes) {
        if (!porte(ligne, nom))
            resultat << ligne;
        else if (!std::exchange(placee, true))
            resultat << nouvelle;
    }
    if (!placee)
        resultat << nouvelle;
    return resultat;
}

void Reglages::remplacer(const QList<std::pair<QString, QByteArray>> &nouvelles) const
{
    const QString dossier = QFileInfo(m_chemin).path();
    QDir().mkpath(dossier);
    Verrou verrou(dossier);
    QList<QByteArray> toutes = lignes(m_chemin);
    for (const auto &[nom, nouvelle] : nouvelles)
        toutes = avecLigne(toutes, nom, nouvelle);
    QByteArray contenu;
    for (const QByteArray &ligne : toutes)
        contenu += ligne + '\n';
    remplacerFichierSiChange(m_chemin, contenu, m_prive ? Droits::Prives : Droits::LisibleParTous);
}
