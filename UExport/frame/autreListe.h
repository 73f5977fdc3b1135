#pragma once

#include "projects/constantes.h"
#include "runtime/database/SourceRequetes.h"

// What a report says of its changes against the one of that date, where keywords or engines came or went meanwhile: a
// client would take those that he has dropped for lost ranks. Else empty.
QString avisAutreListe(SourceRequetes &base, const IdsRapport &ids, int idPrecedent, const QDateTime &date);
