#include "projects/programmation.h"

#include "projects/planification.h"
#include "projects/verrou.h"
#include "querystores/SQL_communs.h"
#include "querystores/SQL_vjx.h"
#include "runtime/database/formatsSQL.h"

void ProjetsProfils_SetProgrammation(SourceRequetes &base, const IdsRapport &ids, const QString &programmation,
                                     bool apresExecution, const QDateTime &maintenant)
{
    Transaction t(base);
    verrouillerProfil(t, ids);
    t.ExecSQL(SQL_communs::ecrire_programmation,
              Valeurs().texte("PROGRAMMATION", programmation).entier("ID", ids.profil).entier("IDPROJET", ids.projet));
    ProjetsProfils_Replanifier(t, ids, apresExecution, maintenant);
    t.valider();
}

static QString lireProgrammation(SourceRequetes &base, const IdsRapport &ids)
{
    TZeltoQuery profil =
        base.Open(SQL_communs::lire_programmation, Valeurs().entier("ID", ids.profil).entier("IDPROJET", ids.projet));
    return profil.suivante() ? profil.texte("programmation") : QString();
}

void ProjetsProfils_Replanifier(SourceRequetes &base, const IdsRapport &ids, bool apresExecution,
                                const QDateTime &maintenant)
{
    Transaction t(base);
    verrouillerProfil(t, ids);
    const QString programmation = lireProgrammation(t, ids);
    if (apresExecution && programmation.startsWith('0') &&
        Planification_CalculNextRapp(programmation, maintenant, maintenant) <= maintenant)
        t.ExecSQL(SQL_communs::vider_programmation, Valeurs().entier("ID", ids.profil).entier("IDPROJET", ids.projet));
    VJX_CalculerProgrammes(t, ids, maintenant);
    t.valider();
}

void VJX_CalculerProgrammes(SourceRequetes &base, const IdsRapport &ids, const QDateTime &maintenant)
{
    Transaction t(base);
    verrouillerProfil(t, ids);
    const Programmes programmes = calculerProgrammes(lireProgrammation(t, ids), maintenant);
    t.ExecSQL(SQL_vjx::retirer_executions, Valeurs().entier("IDP", ids.projet).entier("IDA", ids.profil));
    if (!programmes.dates.isEmpty()) {
        QStringList dates;
        for (const QDateTime &date : programmes.dates)
            dates << DateHeureVersSQL(date);
        t.ExecSQL(SQL_vjx::inscrire_executions,
                  Valeurs().entier("IDP", ids.projet).entier("IDA", ids.profil).textes("DATE", dates));
    }
    t.ExecSQL(
        SQL_vjx::ecrire_prochain,
        Valeurs().entier("IDPROFIL", ids.profil).entier("IDPROJET", ids.projet).date("DATE", programmes.prochain));
    t.valider();
}
