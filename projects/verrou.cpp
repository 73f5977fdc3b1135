#include "projects/verrou.h"

#include "querystores/SQL_vjx.h"
#include "resources/texts/screens/TextesErreurs.h"

Genre verrouillerProfil(Transaction &transaction, const IdsRapport &ids)
{
    TZeltoQuery profil =
        transaction.Open(SQL_vjx::verrouiller_profil, Valeurs().entier("IDP", ids.projet).entier("IDA", ids.profil));
    if (!profil.suivante())
        throw Erreur(TextesErreurs::analyseDisparue());
    return genreProfil(profil.texte("typ"));
}
