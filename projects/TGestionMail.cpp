#include "projects/TGestionMail.h"

#include "querystores/SQL_exportation.h"
#include "resources/texts/VariableTextEnvoisMails.h"
#include "resources/texts/screens/TextesEnvoi.h"
#include "runtime/chiffrement.h"

// The kind of security is stored in front of the user name; by CompteSMTP::Securite.
static const QString PREFIXES[] = {"", "¤¤SSL2¤¤", "¤¤SSL¤¤"};

std::optional<QString> DechiffrerMotDePasse(const QString &chiffre)
{
    try {
        return chiffre.isEmpty() ? QString() : DechiffrerTexte(chiffre, phrase(Phrase::Mail));
    } catch (const Erreur &) {
        return std::nullopt;
    }
}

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
    for (const auto tls : {CompteSMTP::Implicite, CompteSMTP::Explicite})
        if (utilisateur.startsWith(PREFIXES[tls]))
            securite = tls;
    utilisateur.remove(0, PREFIXES[securite].size());
    const std::optional<QString> clair = DechiffrerMotDePasse(compte.texte("psdD"));
    motDePasse = clair.value_or(QString());
    m_illisible = !clair;
}

CompteSMTP TGestionMail::compte() const
{
    if (!EstComplet())
        throw Erreur(texteMails::compteAbsent());
    if (!identObligatoire)
        return {hote, port.toInt(), CompteSMTP::Standard, {}, {}};
    if (m_illisible)
        throw Erreur(TextesEnvoi::motDePasseSMTP());
    return {hote, port.toInt(), securite, utilisateur, motDePasse};
}

void TGestionMail::Enregistrer(SourceRequetes &base) const
{
    const auto sansAntislash = [](QString texte) { return texte.remove('\\'); };
    const QString prefixe = identObligatoire ? PREFIXES[securite] : QString();
    Transaction t(base);
    t.ExecSQL(SQL_exportation::vider_compte_mail);
    t.ExecSQL(SQL_exportation::ecrire_compte_mail, Valeurs()
                                                       .texte("ho", sansAntislash(hote))
                                                       .texte("ap", sansAntislash(expediteur))
                                                       .texte("re", sansAntislash(repondreA))
                                                       .texte("us", prefixe + utilisateur) // may be "domain\user"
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
