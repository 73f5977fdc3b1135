#include "UExport/backlinks/blocs.h"

#include "platform/Textes.h"
#include "runtime/text/ecritureAdresse.h"

Description BlocsLiens::Contexte::entete(const QString &titre, const QString &aide, const QString &site,
                                         bool compare) const
{
    const QString date = rapport().avecPrecedent() ? DateCourteExport(rapport().datePrecedent) : QString();
    return Description(titre, remplir(aide, {{"DATERAPPORTPREC", date}, {"site", adresseLisible(site)}}),
                       compare || mode != ModeLiens::Tous ? rapport().avis() : QString());
}
