#include "taskserver/queue/nomsTaches.h"

#include "querystores/SQL_communs.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesTaches.h"

QString nomTacheServeur(int profil)
{
    // Automatic and manual optimisation share a text.
    const QStringList noms{
        TexteTaches::recuperationAnalytics(), TexteTaches::sauvegardeAutomatique(), TextesTaches::sauvegardeManuelle(),
        TexteTaches::restauration(),          TexteTaches::nettoyageAutomatique(),  TexteTaches::nettoyageManuel(),
        TexteTaches::optimisation(),          TexteTaches::optimisation(),          TexteTaches::sitesSearchConsole()};
    return noms.value(-profil - 1);
}

QString nomTache(SourceRequetes &base, const IdsRapport &ids)
{
    if (ids.projet == PROJET_SERVEUR)
        return nomTacheServeur(ids.profil);
    TZeltoQuery q =
        base.Open(SQL_communs::nom_profil, Valeurs().entier("IDPROJ", ids.projet).entier("IDPROFIL", ids.profil));
    return q.suivante() ? q.texte("nom") : QString();
}
