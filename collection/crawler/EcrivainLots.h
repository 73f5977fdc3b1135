#pragma once

#include "collection/crawler/PageLue.h"
#include "runtime/database/Copie.h"

#include <QMutex>
#include <QSemaphore>
#include <QThreadPool>

// The rows that some pages bring: all of them are written, or none.
class Lot
{
public:
    // Its status, tags and redirect.
    void ajouterPage(const PageLue &page);
    void ajouterAdresse(const PageAttendue &nouvelle);
    void ajouterLien(int source, int cible, const LienLu &lien);
    // A link whose target has no number: another site, a file, a page that isn't queued.
    void ajouterLienEnSuspens(int source, const LienLu &lien, bool fichierAVerifier);
    void ajouterMot(int numero, const QString &mot);
    // With `numero` 0, the word has none yet.
    void ajouterOccurrence(int page, int numero, const Tpage_Mot &mot);

    qsizetype pages() const { return m_ids.size(); }
    qsizetype octets() const;
    int derniereAdresse() const { return m_derniereAdresse; }
    // The same statements, however many pages there are.
    void ecrire(SourceRequetes &base, const IdsRapport &ids) const;

private:
    enum Table {
        Adresses,
        Titres,
        H1,
        Redirections,
        Liens,
        LiensEnSuspens,
        LiensSortants,
        Mots,
        Occurrences,
        MotsEnSuspens
    };
    std::array<LignesCopie, MotsEnSuspens + 1> m_lignes;
    QList<qint64> m_ids, m_statuts, m_noindex, m_noncanoniques, m_fichiers;
    QStringList m_dates;
    int m_derniereAdresse = 0;
};

// Writes batches in their order, on a thread of its own. It waits while the database is away or its disk is full. After
// another failure, none is written.
class EcrivainLots
{
public:
    // Both are called on that thread: `ecrit` after each, `attend` with the reason when it begins to wait.
    EcrivainLots(SourceRequetes &base, const IdsRapport &ids, std::function<void()> ecrit,
                 std::function<void(const QString &cause)> attend);
    // Those that aren't begun are dropped.
    ~EcrivainLots();

    void ecrire(Lot lot);
    // These two throw what made a batch fail.
    int enRetard() const; // batches not written yet
    void attendre();
    // The highest page number that it has written.
    int derniereAdresse() const { return m_derniereAdresse; }

private:
    void executer(const Lot &lot);
    void insister(const Lot &lot);

    SourceRequetes &m_base;
    const IdsRapport m_ids;
    const std::function<void()> m_ecrit;
    const std::function<void(const QString &)> m_attend;
    QSemaphore m_fin; // ends a wait
    std::atomic<int> m_derniereAdresse = 0;

    mutable QMutex m_verrou; // guards the next two
    int m_enRetard = 0;
    std::exception_ptr m_echec;

    QThreadPool m_fil;
};
