#include "projects/TInfoEnvoisAutomatiqueMail.h"

#include "projects/TGestionOptionAnalyse.h"
#include "querystores/SQL_exportation.h"
#include "runtime/database/formatsSQL.h"

void TInfoEnvoisAutomatiqueMail::Charger(SourceRequetes &base, const IdsRapport &ids)
{
    *this = {};
    TZeltoQuery ligne =
        base.Open(SQL_exportation::lire_envoi, Valeurs().entier("IDPRJ", ids.projet).entier("ID", ids.profil));
    if (!ligne.suivante())
        return;
    envoiActif = ligne.booleen("envoimail");
    if (envoiActif) {
        idProjetModele = ligne.entier("idpexportation");
        idModeleExport = ligne.entier("iduexportation");
        mailA = ligne.texte("mailaD");
        mailCci = ligne.texte("mailcciD");
        mailDe = ligne.texte("maildeD");
        mailObjet = ligne.texte("mailobjetD");
        mailMessage = ligne.texte("mailmsgD");
        programmation = ligne.texte("programmation");
    }
    const TGestionOptionAnalyse options(base, ids);
    envoiFTP = options.GetOptionBool("AUTOFTP", false);
    typeFTP = options.GetOptionInt("AUTOFTPTYPE", HTML);
    if (!options.estRegulier())
        TGestionOptionAnalyse::Modifier(base, ids, [](TGestionOptionAnalyse &) {});
}

void TInfoEnvoisAutomatiqueMail::Enregistrer(SourceRequetes &base, const IdsRapport &ids) const
{
    const auto texte = [this](const QString &t) { return envoiActif ? t : QString(); };
    const auto adresses = [&](const QString &t) { return texte(t).remove('\\'); };
    Transaction t(base);
    TGestionOptionAnalyse::Modifier(t, ids, [this](TGestionOptionAnalyse &options) {
        options.SetOptionBool("AUTOFTP", envoiFTP);
        options.SetOptionInt("AUTOFTPTYPE", typeFTP);
    });
    t.ExecSQL(SQL_exportation::ecrire_envoi, Valeurs()
                                                 .entier("IDPRJ", ids.projet)
                                                 .entier("ID", ids.profil)
                                                 .booleen("ENVM", envoiActif)
                                                 .entier("IDP", envoiActif ? idProjetModele : -1)
                                                 .entier("IDU", envoiActif ? idModeleExport : -1)
                                                 .texte("A", adresses(mailA))
                                                 .texte("CCI", adresses(mailCci))
                                                 .texte("DE", adresses(mailDe))
                                                 .texte("OBJ", texte(mailObjet))
                                                 .texte("MSG", texte(mailMessage)));
    t.valider();
}

QString TInfoEnvoisAutomatiqueMail::destinataires() const
{
    QStringList adresses{mailA, mailCci};
    adresses.removeAll(QString());
    return adresses.join("; ").simplified();
}

static constexpr int OCTETS_MAX = 200; // of a file's name

static QString enOctets(QString texte, int nombre)
{
    texte.truncate(nombre);
    while (texte.toUtf8().size() > nombre || (!texte.isEmpty() && texte.back().isHighSurrogate()))
        texte.chop(1);
    return texte;
}

QString GetNomFichierExport(SourceRequetes &base, const IdsRapport &ids, const QString &mode)
{
    const Valeurs valeurs = Valeurs().entier("IDP", ids.projet).entier("IDA", ids.profil).entier("IDR", ids.rapport);
    QString projet, analyse, homonyme;
    QDate date(1899, 12, 30); // "no date"
    for (const RefEnonce &enonce :
         {ids.rapport == -1 ? SQL_exportation::noms_du_rapport : SQL_exportation::noms_d_un_rapport,
          SQL_exportation::noms_du_rapport}) {
        TZeltoQuery ligne = base.Open(enonce, valeurs);
        if (ligne.suivante()) {
            projet = ligne.texte("nomP");
            analyse = ligne.texte("nomA");
            if (ligne.booleen("homonyme")) // on a server one file would replace the other
                homonyme = QString(" (%1)").arg(ids.profil);
            date = ligne.date("dateMax").date();
            break;
        }
    }
    const QString jour = DateVersAAAAMMJJ(date);
    if (mode != "1")
        return jour;
    // A long name gives way: what tells two reports apart stands behind it.
    const QString fin = " - " + enOctets(analyse, OCTETS_MAX / 2) + homonyme + " - " + jour;
    return NettoyerNomFichier(enOctets(projet, OCTETS_MAX - int(fin.toUtf8().size())) + fin);
}

QString NettoyerNomFichier(QString nom)
{
    return nom.removeIf([](QChar c) { return QStringView(u"\\/:?\"<>|").contains(c); });
}

QString NomFichierSur(const QString &nom)
{
    QString sur = NettoyerNomFichier(nom).removeIf([](QChar c) { return c.category() == QChar::Other_Control; });
    while (sur.startsWith('.') || sur.startsWith(' '))
        sur.remove(0, 1);
    return enOctets(sur, OCTETS_MAX).trimmed();
}
