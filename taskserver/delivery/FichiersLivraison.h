#pragma once

#include "projects/TInfoEnvoisAutomatiqueMail.h"
#include "taskserver/delivery/Livraison.h"

#include <chrono>

struct ProgrammeExport
{
    QString chemin; // empty: the suite's KRV_Export
    std::chrono::milliseconds limite = std::chrono::minutes(30);
};

// What was exported for one delivery. It waits in a private folder, so that every attempt sends the same report.
class FichiersLivraison
{
public:
    explicit FichiersLivraison(const Livraison &livraison);

    // The PDF, the CSV file or the page; empty while nothing is exported.
    QString rapport() const;
    // The same after the pictures of a page, as paths below dossier().
    QStringList tous() const;
    const QString &dossier() const { return m_dossier; }

    // Has the report written, whole or not at all; of an audit the newest, since no other is kept. It waits, ends when
    // its thread is interrupted, and throws the cause of a failure.
    void exporter(SourceRequetes &base, Genre genre, const TInfoEnvoisAutomatiqueMail &envoi,
                  const ProgrammeExport &programme) const;

    // Removes all that none of these waits to send.
    static void garderSeulement(const QList<Livraison> &livraisons);

private:
    IdsRapport m_ids;
    QString m_dossier;
};
