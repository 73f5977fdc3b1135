#pragma once

#include "maintenance/Resume.h"
#include "maintenance/SuiviTravail.h"

#include <QHash>

#include <functional>
#include <memory>

struct zip;

// Opens an archive and checks that its entries are those of its summary. Every failure is an ErreurArchive.
class LecteurArchive
{
public:
    explicit LecteurArchive(const QString &fichier);

    const Resume &resume() const { return m_resume; }
    qint64 tailleDepliee() const { return m_taille; }
    // Throws unless it holds one project, or else the whole database.
    void exigerGenre(bool projet) const;
    // Hands a table's rows over in pieces. Damage may show only after the last one.
    void lire(const TableArchive &table, const std::function<void(QByteArrayView)> &recevoir) const;
    // For what turns out wrong with its content.
    [[noreturn]] void refuser(const QString &cause) const;

private:
    struct Entree
    {
        qint64 rang, taille;
    };
    void lireEntree(const QString &nom, const std::function<void(QByteArrayView)> &recevoir) const;

    const QString m_fichier;
    std::shared_ptr<zip> m_zip;
    QHash<QString, Entree> m_entrees;
    Resume m_resume;
    qint64 m_taille = 0;
};

// Tells the files of this suite from those of others in one folder: a machine may have another name in each network, or
// that of its neighbour.
QString marqueDeLaSuite();

// An archive that grows under a hidden name, and takes the place of `fichier` only at valider(). It removes from the
// folder what killed writers have left. Its own failures are ErreurArchive; those of `lignes` pass as they are.
class EcrivainArchive
{
public:
    explicit EcrivainArchive(const QString &fichier);
    ~EcrivainArchive();
    EcrivainArchive(const EcrivainArchive &) = delete;

    // `lignes` gives the next rows of a table, and nothing once all have come. The tables are asked one by one.
    void ecrire(const Resume &resume, const std::function<QByteArray(const TableArchive &)> &lignes);
    // Forces the file to the disk, reads it back to its last byte and renames it.
    void valider(SuiviTravail &avancement);
    QString dossier() const; // where it grows
    [[noreturn]] void echouer(const QString &cause) const;

private:
    const QString m_fichier;
    QString m_cible, m_provisoire;
    int m_descripteur = -1;
};
