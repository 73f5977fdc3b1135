#include "querystores/ouvrirBase.h"

#include "platform/ServeurBase.h"
#include "querystores/ValsPrm.h"
#include "querystores/magasins.h"
#include "querystores/schemas.h"
#include "resources/texts/screens/TextesBase.h"
#include "resources/texts/screens/TextesErreurs.h"

void preparerSchemaCommun(SourceRequetes &base)
{
    if (SchemasAJour(base)) // looking at hundreds of projects takes longer than a report
        return;
    {
        Transaction t(base);
        // Two programs may start at the same moment.
        t.Open({"ouvrirBase", 1, "SELECT pg_advisory_xact_lock(hashtext('commun'))"});
        TZeltoQuery q = t.Open({"ouvrirBase", 2, "SELECT to_regnamespace('commun') IS NULL"});
        if (q.suivante() && q.booleen(0))
            CreerSchemaCommun(t);
        t.valider();
    }
    MettreAJourSchemaCommun(base);
    // Twice: an upgrade may last, and an older program that is still open makes a project meanwhile.
    if (MettreAJourSchemas(base) && MettreAJourSchemas(base)) // else each start tries again
        NoterSchemasAJour(base);
}

ParamsConnexion demarrerServeur(ServeurBase serveur)
{
    const AccesBase acces = serveur.demarrer();
    ParamsConnexion params{acces.hote, acces.port, acces.utilisateur, acces.motDePasse, acces.base};
    params.relire = [serveur](ParamsConnexion &params) {
        const auto actuel = serveur.acces();
        if (!actuel) {
            const QString place = serveur.manqueDePlace(); // then a new try in a moment is no use
            throw Erreur(place.isEmpty() ? TextesBase::arretee() : TextesBase::sArrete() + ' ' + place);
        }
        params.port = actuel->port;
        if (!actuel->motDePasse.isEmpty())
            params.motDePasse = actuel->motDePasse;
    };
    return params;
}

std::unique_ptr<TGestionZeltoConnction> demarrerBase()
{
    const ValsPrm vals = LireValsPrm();
    ParamsConnexion params = vals.autreServeur() ? ParamsConnexion() : demarrerServeur(ServeurBase());
    vals.remplacer(params);
    if (const auto relire = params.relire)
        params.relire = [relire, vals](ParamsConnexion &params) {
            relire(params);
            vals.remplacer(params);
        };
    RemplacerMotDePasse(params.motDePasse);
    return std::make_unique<TGestionZeltoConnction>(params);
}

std::unique_ptr<TGestionZeltoConnction> ouvrirBase()
{
    auto base = demarrerBase();
    try {
        preparerSchemaCommun(*base);
    } catch (const ErreurSQL &erreur) {
        throw Erreur(remplir(TextesErreurs::base(),
                             {{"HOTE", base->getHote()}, {"PORT", base->getPort()}, {"CAUSE", erreur.detail}}));
    }
    return base;
}
