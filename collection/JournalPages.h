#pragma once

#include "collection/engines/DescriptionsMoteurs.h"
#include "runtime/database/SourceRequetes.h"
#include "runtime/web/RequeteWeb.h"

#include <QMutex>

#include <chrono>

// What became of each page that was asked of an engine: a line of the task log, a row of the request table and, where
// those logs are on, the page itself.
class JournalPages
{
public:
    using Instant = std::chrono::steady_clock::time_point;

    // `erreur` is empty when the page could be read.
    void noter(const MoteurDecrit &moteur, const QString &element, int page, const ReponseWeb &reponse,
               const QString &erreur);

    // The rows are written together, some time after the first of them.
    Instant echeance() const { return m_echeance; }
    void ecrire(SourceRequetes &base);

    // Any thread: the lines of the task log since the last call.
    QStringList prendre();

private:
    struct Page
    {
        QDateTime date;
        int page, idor, code;
    };
    QList<Page> m_pages;
    Instant m_echeance = Instant::max(); // nothing waits

    QMutex m_verrou; // guards the lines
    QStringList m_lignes;
};
