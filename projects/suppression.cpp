#include "projects/suppression.h"

#include "querystores/magasins.h"
#include "runtime/TGestionnaireLogKRVV4.h"

static void vider(Transaction &t, const QList<int> &enonces, const Valeurs &valeurs)
{
    for (int n : enonces) {
        try {
            t.proteger([&] { t.ExecSQL(get_SQL_communs(n), valeurs); });
        } catch (const ErreurSQL &erreur) {
            writeLog(QString("OptionsProjet -> Except %1 %2").arg(n).arg(erreur.detail));
        }
    }
}

static Valeurs valeursDe(const IdsRapport &ids)
{
    return Valeurs().entier("IDP", ids.projet).entier("IDA", ids.profil).entier("IDR", ids.rapport);
}

void OptionsProjet_SupprimerRapport(SourceRequetes &base, const IdsRapport &ids)
{
    static const QList<int> enonces{156, 30, 31, 32,  33,  34, 35, 36, 37, 38, 39,
                                    40,  41, 42, 154, 155, 43, 44, 45, 46, 47, 48};
    Transaction t(base);
    vider(t, enonces, valeursDe(ids));
    t.ExecSQL(get_SQL_communs(49), valeursDe(ids));
    t.valider();
}

void OptionsProjet_SupprimerAnalyse(SourceRequetes &base, const IdsRapport &ids)
{
    const Valeurs valeurs = valeursDe(ids);
    Transaction t(base);
    QString typ;
    {
        TZeltoQuery profil = t.Open(get_SQL_communs(50), valeurs);
        if (!profil.suivante())
            return;
        typ = profil.texte("typ").trimmed();
    }
    vider(t, {51, 52, 53}, valeurs);
    if (typ == codeProfil(Genre::ANS)) {
        vider(t, {55}, valeurs);
    } else {
        QList<int> rapports;
        TZeltoQuery rapport = t.Open(get_SQL_communs(54), valeurs);
        while (rapport.suivante())
            rapports << rapport.entier("id");
        for (int id : rapports)
            OptionsProjet_SupprimerRapport(t, {ids.projet, ids.profil, id});
    }
    vider(t, {56, 57, 58, 59}, valeurs);
    t.ExecSQL(get_SQL_communs(60), valeurs);
    t.valider();
}

void OptionsProjet_NettoyerTables(SourceRequetes &base, int idProjet)
{
    Transaction t(base);
    vider(t, {171, 172, 173, 174}, Valeurs().fragment("SOUSSQL", get_SQL_communs(175)).entier("PRJ", idProjet));
    t.valider();
}
