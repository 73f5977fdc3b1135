#pragma once

#include "projects/constantes.h"
#include "runtime/database/SourceRequetes.h"

// The PageRanks of a site audit or of a backlink report. No service gives any these days, so nothing is asked: those
// that are awaited become "none". It has no thread; a worker calls it at step WPR.
class TPRchargeur
{
public:
    // `passer` writes the task's step.
    TPRchargeur(SourceRequetes &base, std::function<void(const QString &etape)> passer)
        : m_base(base), m_passer(std::move(passer))
    {
    }

    // Passes step PEC. Safe to repeat.
    void ProcCharGement(const IdsRapport &ids, Genre genre);

private:
    SourceRequetes &m_base;
    const std::function<void(const QString &)> m_passer;
};
