#pragma once

#include <QByteArray>
#include <QString>

// What the file holds, nothing when there is none. One that can't be read is an Erreur: taken for an empty one, it
// would be written anew without what it holds.
QByteArray lireFichier(const QString &chemin);

// Who may read a file. `Habituels`: those of the file that is replaced, else what the user's mask gives a new one.
enum class Droits { Habituels, Prives, LisibleParTous };

// What is replaced when a file is written under this name: where that is a link, the file that it leads to. In a folder
// that all may write, somebody else may have put the link there: then it is the link itself.
QString fichierARemplacer(const QString &chemin);

// A file that takes the place of another, whole or not at all: it grows under a hidden name in the same folder, and
// only valider() gives it the name. Every failure is an Erreur that names file and cause, and leaves the former file.
class FichierRemplace
{
public:
    explicit FichierRemplace(const QString &chemin, Droits droits = Droits::Habituels);
    ~FichierRemplace(); // without valider(), what was written goes
    FichierRemplace(const FichierRemplace &) = delete;
    FichierRemplace &operator=(const FichierRemplace &) = delete;

    void ecrire(QByteArrayView octets);
    // Forces the bytes to the disk, renames, and forces the folder.
    void valider();

private:
    void vider();
    [[noreturn]] void echouer() const;

    QString m_chemin;
    QByteArray m_cible, m_provisoire, m_tampon;
    int m_descripteur = -1;
};

// The same in one call.
void remplacerFichier(const QString &chemin, QByteArrayView contenu, Droits droits = Droits::Habituels);
// For settings: a file that holds these bytes already is left alone, so that a full disk is no obstacle.
void remplacerFichierSiChange(const QString &chemin, QByteArrayView contenu, Droits droits = Droits::Habituels);
