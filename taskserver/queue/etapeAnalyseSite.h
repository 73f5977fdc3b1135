#pragma once

#include "projects/constantes.h"
#include "runtime/database/SourceRequetes.h"

struct EtapeAnalyseSite
{
    QString libelle;
    int pourcent = -1; // -1: the step has none
};
// What a running site audit is doing.
EtapeAnalyseSite ActionenCours_EtapeAnalyseSite(SourceRequetes &base, const IdsRapport &ids, const QString &etape);
