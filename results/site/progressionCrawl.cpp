#include "results/site/progressionCrawl.h"

#include "results/site/requetes.h"
#include "runtime/text/ecritureAdresse.h"

ProgressionCrawl ChargerProgressionCrawl(SourceRequetes &base, const IdsRapport &ids)
{
    const QStringList dernieres = lireLignes(base, SQL_analyseSite::dernieres_pages, valeursAudit(ids),
                                             [](const TZeltoQuery &q) { return adresseLisible(q.texte("url")); });
    TZeltoQuery q = base.Open(SQL_analyseSite::avancement, valeursAudit(ids));
    q.suivante();
    return {entier(q, "lues"), entier(q, "connues"), dernieres};
}
