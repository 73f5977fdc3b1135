#include "projects/TGestionDernierRapport.h"

#include "querystores/SQL_gestionProjets.h"

void TGestionDernierRapport::Recharger(SourceRequetes &base)
{
    QList<TUnDernierRapport> rapports, incidents;
    TZeltoQuery ligne = base.Open(SQL_gestionProjets::derniers_rapports);
    while (ligne.suivante())
        rapports.append({.idligne = int(ligne.entier("idligne")),
                         .idprojet = int(ligne.entier("idprojet")),
                         .idana = int(ligne.entier("idana")),
                         .typeana = ligne.texte("typeana"),
                         .nomProjet = ligne.texte("nomD"),
                         .nomAnalyse = ligne.texte("nomanaD"),
                         .variation = int(ligne.entier("variation")),
                         .date = ligne.date("dateana"),
                         .etatmail = int(ligne.entier("etatmail")),
                         .erreurEnvoi = ligne.texte("erreur"),
                         .lu = ligne.booleen("lu")});
    TZeltoQuery tache = base.Open(SQL_gestionProjets::incidents);
    while (tache.suivante()) {
        TUnDernierRapport incident{.idprojet = int(tache.entier("idpr")),
                                   .idana = int(tache.entier("idpro")),
                                   .typeana = tache.texte("type"),
                                   .nomProjet = tache.texte("nomD"),
                                   .nomAnalyse = {},
                                   .date = tache.date("dcrea")};
        TZeltoQuery analyse = base.Open(SQL_gestionProjets::nom_analyse,
                                        Valeurs().entier("IPD", incident.idprojet).entier("IDA", incident.idana));
        if (analyse.suivante())
            incident.nomAnalyse = analyse.texte("nomD");
        incidents.append(incident);
    }
    m_rapports = rapports;
    m_incidents = incidents;
}

void TGestionDernierRapport::Supprimer(SourceRequetes &base, int idligne)
{
    const auto estLui = [idligne](const TUnDernierRapport &rapport) { return rapport.idligne == idligne; };
    if (std::none_of(m_rapports.begin(), m_rapports.end(), estLui))
        return;
    base.ExecSQL(SQL_gestionProjets::supprimer_dernier_rapport, Valeurs().entier("IDL", idligne));
    m_rapports.removeIf(estLui);
}

void DernierRapport_Ajouter(SourceRequetes &base, const IdsRapport &ids, int variation, const QString &nomAnalyse,
                            const QString &type, const QDateTime &date, int etatmail)
{
    base.ExecSQL(SQL_gestionProjets::ajouter_dernier_rapport, Valeurs()
                                                                  .entier("IDPRJ", ids.projet)
                                                                  .entier("IDANA", ids.profil)
                                                                  .texte("TYPEANA", type)
                                                                  .texte("NOMANA", QString(nomAnalyse).remove('\\'))
                                                                  .entier("VAR", variation)
                                                                  .date("DATEANA", date)
                                                                  .entier("ETATMAIL", etatmail));
}
