#include "collection/resultats.h"

#include "projects/valeursIds.h"
#include "querystores/magasins.h"

void convertirResultats(SourceRequetes &base, const IdsRapport &ids, Genre genre)
{
    const int enonce = genre == Genre::LEAD ? 20 : genre == Genre::PRES ? 21 : 0;
    if (!enonce)
        return;
    Transaction t(base);
    t.ExecSQL(get_SQL_collecte(enonce), projetEtRapport(ids));
    t.valider();
}
