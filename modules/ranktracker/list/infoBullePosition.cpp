#include "modules/ranktracker/list/infoBullePosition.h"

#include "pictures/TFormG.h"
#include "platform/Textes.h"
#include "resources/texts/VariableText.h"
#include "runtime/arrondis.h"

QString infoBullePosition(const TGraphiqueEcran::Survol &sous, int profondeur, bool nommer)
{
    using Textes = struct VariableText::Graphiques;
    const double rang = sous.point.y;
    if (sous.serie.genre != gs_ligne || rang <= 0)
        return {};
    return remplirHTML(nommer ? Textes::bullePositionNommee() : Textes::bullePosition(),
                       {{"COLOR", couleurVersHTML(sous.serie.couleur)},
                        {"NB", rang <= profondeur ? QString::number(arrondirEntier(rang)) : Textes::horsLimites()},
                        {"DATE", dateGraphique(sous.point.x).toString("dd/MM/yyyy")},
                        {"ETUD", sous.serie.titre}});
}
