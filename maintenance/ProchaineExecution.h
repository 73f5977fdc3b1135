#pragma once

#include "projects/constantes.h"
#include "runtime/database/SourceRequetes.h"

#include <QDateTime>

#include <optional>

// An analysis and its next run, as the notices of an import or a restore name them.
struct ProchaineExecution
{
    QString projet, analyse;
    QDateTime date; // invalid: none is planned

    static std::optional<ProchaineExecution> lire(SourceRequetes &base, const IdsRapport &ids);
    QString texte() const;
};
