#include "taskserver/queue/nomsTaches.h"

#include "querystores/SQL_communs.h"
#include "resources/texts/VariableTexteCommunes.h"

QString nomTacheServeur(int profil)
{
    // Automatic and manual optimisation share a text.
    static const int textes[] = {18, 41, 42, 43, 44, 45, 46, 46, 55};
    return profil <= -1 && profil >= -9 ? TexteTaches[textes[-profil - 1]] : QString();
}

QString nomTache(SourceRequetes &base, const IdsRapport &ids)
{
    if (ids.projet == PROJET_SERVEUR)
        return nomTacheServeur(ids.profil);
    TZeltoQuery q =
        base.Open(SQL_communs::nom_profil, Valeurs().entier("IDPROJ", ids.projet).entier("IDPROFIL", ids.profil));
    return q.suivante() ? q.texte("nom") : QString();
}
