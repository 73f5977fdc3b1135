#pragma once

#include "platform/Erreur.h"

#include <QMutex>
#include <QStringList>

#include <atomic>

// How a backup, import or restore ends. The numbers are shown to the user and quoted to the support.
enum CodeArchive {
    ARCHIVE_OCCUPE = 0,
    ARCHIVE_ERREUR = 15,
    RESTAURATION_REUSSIE = 16,
    SAUVEGARDE_REUSSIE = 17,
    ARCHIVE_NON_ECRITE = 20,
    ARCHIVE_ILLISIBLE = 21,
    ARCHIVE_TROP_RECENTE = 22,
    ARCHIVE_AUTRE_CLE = 23,
    SAUVEGARDE_ANNULEE = 24,
    RESTAURATION_SANS_ESPACE = 24,
    PAS_UN_PROJET = 26,
    PAS_UNE_BASE = 27,
    PAS_DE_COPIE = 28,
};

class ErreurArchive : public Erreur
{
public:
    ErreurArchive(CodeArchive code, const QString &cause) : Erreur(cause), code(code) {}
    CodeArchive code;
};

// How far a long work is, counted in rows, and the request to stop it. One thread works; any may ask.
class SuiviTravail
{
public:
    void commencer(qint64 total);
    // Throws once the stop is asked for.
    void avancer(qint64 pas = 0);
    void decrire(const QString &etape);
    // What the user has to know once it has succeeded: a sentence in plain text.
    void avertir(const QString &avis);

    void arreter() { m_arret = true; }
    bool arrete() const { return m_arret; }
    int pourcent() const;
    QString etape() const; // plain text
    QString avis() const;  // a sentence a line

private:
    std::atomic<qint64> m_fait = 0, m_total = 0;
    std::atomic<bool> m_arret = false;
    mutable QMutex m_verrou;
    QString m_etape;
    QStringList m_avis;
};
