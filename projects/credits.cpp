#include "projects/credits.h"

#include "projects/TGestionOptionAnalyse.h"
#include "querystores/SQL_vjx.h"

void VJX_SetPays(SourceRequetes &base, const IdsRapport &ids, int idOR, const QString &pays)
{
    base.ExecSQL(SQL_vjx::choisir_pays, Valeurs()
                                            .entier("IDP", ids.projet)
                                            .entier("IDA", ids.profil)
                                            .texte("PAYS", pays)
                                            .brut("CONDIDOR", idOR < 0 ? "true" : QString("idor=%1").arg(idOR)));
}

int VJX_NbNecessaires(SourceRequetes &base, const IdsRapport &ids)
{
    TZeltoQuery profil =
        base.Open(SQL_vjx::credits_du_profil, Valeurs().entier("IDP", ids.projet).entier("IDA", ids.profil));
    return profil.suivante() ? profil.entier("nb") : 0;
}

void VJX_ActiverAnalyse(SourceRequetes &base, const IdsRapport &ids, const QString &lieu, bool actif)
{
    Transaction t(base);
    TGestionOptionAnalyse::Modifier(t, ids, [&](TGestionOptionAnalyse &options) {
        if (actif && !lieu.isEmpty())
            options.SetOption(OPTION_LIEU, lieu);
        else
            options.Supprimer(OPTION_LIEU);
    });
    t.ExecSQL(SQL_vjx::activer_credits,
              Valeurs().entier("IDP", ids.projet).entier("IDA", ids.profil).booleen("VJXACTIF", actif));
    t.valider();
}

ProjetsProgrammes VJX_ProjetsProgrammes(SourceRequetes &base, const QDateTime &finPeriode)
{
    ProjetsProgrammes resultat;
    TZeltoQuery projet = base.Open(SQL_vjx::credits_par_projet, Valeurs().date("DATE", finPeriode));
    while (projet.suivante()) {
        resultat.projets.append({"prj" + projet.texte("id"), projet.texte("nomD"), int(projet.entier("vjxprg"))});
        resultat.total += resultat.projets.last().nbProgrammes;
    }
    return resultat;
}
