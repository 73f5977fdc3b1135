#include "taskserver/queue/nomsTaches.h"

#include "projects/valeursIds.h"
#include "querystores/SQL_backoffice.h"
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
    TZeltoQuery noms = base.Open(SQL_backoffice::noms_projet_et_analyse, projetEtProfil(ids));
    if (!noms.suivante())
        return {};
    return remplir(TextesTaches::nom(), {{"PROJET", noms.texte("projet")}, {"ANALYSE", noms.texte("analyse")}});
}
