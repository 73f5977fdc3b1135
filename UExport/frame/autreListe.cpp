#include "UExport/frame/autreListe.h"

#include "UExport/frame/Fragment.h"
#include "querystores/SQL_communs.h"
#include "resources/texts/screens/TextesResultats.h"

QString avisAutreListe(SourceRequetes &base, const IdsRapport &ids, int idPrecedent, const QDateTime &date)
{
    TZeltoQuery liste = base.Open(
        SQL_communs::meme_liste,
        Valeurs().entier("IDPROJ", ids.projet).entier("IDRAPPORT", ids.rapport).entier("IDPRECEDENT", idPrecedent));
    liste.suivante();
    return liste.booleen("meme") ? QString()
                                 : remplir(TextesResultats::autreListe(), {{"DATE", DateCourteExport(date)}});
}
