#include "querystores/RapportAvecLignes.h"

#include "querystores/magasins.h"

bool RapportAvecLignes(SourceRequetes &base, qint64 idProjet, qint64 idRapport)
{
    return base.Open(get_SQL_communs(147), Valeurs().entier("NUMPRJ", idProjet).entier("IDR", idRapport)).nombre() > 0;
}
