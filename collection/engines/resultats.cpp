#include "collection/engines/resultats.h"

#include "projects/valeursIds.h"
#include "querystores/SQL_collecte.h"

void convertirResultats(SourceRequetes &base, const IdsRapport &ids, Genre genre)
{
    if (genre != Genre::LEAD && genre != Genre::PRES)
        return;
    Transaction t(base);
    t.ExecSQL(genre == Genre::LEAD ? SQL_collecte::convertir_concurrents : SQL_collecte::convertir_indexation,
              projetEtRapport(ids));
    t.valider();
}
