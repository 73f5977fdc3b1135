#include "projects/TGestionMail.h"

#include "querystores/SQL_exportation.h"
#include "runtime/chiffrement.h"

void TGestionMail::Charger(SourceRequetes &base)
{
    *this = {};
    TZeltoQuery compte = base.Open(SQL_exportation::lire_compte_mail);
    if (!compte.suivante())
        return;
    hote = compte.texte("hoteD");
    expediteur = compte.texte("apartirdeD");
    repondreA = compte.texte("repondreD");
    utilisateur = compte.texte("utilisateurD");
    port = compte.texte("numPortD");
    identObligatoire = compte.booleen("ident_oblig");
    if (const QString psd = compte.texte("psdD"); !psd.isEmpty())
        motDePasse = DechiffrerTexte(psd, phrase(Phrase::Mail));
}

void TGestionMail::Enregistrer(SourceRequetes &base) const
{
    const auto sansAntislash = [](QString texte) { return texte.remove('\\'); };
    Transaction t(base);
    t.ExecSQL(SQL_exportation::vider_compte_mail);
    t.ExecSQL(SQL_exportation::ecrire_compte_mail, Valeurs()
                                                       .texte("ho", sansAntislash(hote))
                                                       .texte("ap", sansAntislash(expediteur))
                                                       .texte("re", sansAntislash(repondreA))
                                                       .texte("us", utilisateur) // may be "domain\user"
                                                       .texte("np", sansAntislash(port))
                                                       .booleen("io", identObligatoire)
                                                       .texte("ps", ChiffrerTexte(motDePasse, phrase(Phrase::Mail))));
    t.valider();
}

int CompterComptesMail(SourceRequetes &base)
{
    TZeltoQuery compte = base.Open(SQL_exportation::compter_comptes_mail);
    return compte.suivante() ? int(compte.entier(0)) : 0;
}

QString ExpediteurParDefaut(SourceRequetes &base)
{
    TZeltoQuery compte = base.Open(SQL_exportation::expediteur);
    return compte.suivante() ? compte.texte("apartirdeD") : QString();
}
