#include "results/leaders/UlisteDom.h"

#include "querystores/SQL_concurrence.h"

TListeDom chargerDomaines(SourceRequetes &base, const IdsRapport &ids)
{
    TListeDom domaines;
    TZeltoQuery ligne = base.Open(SQL_concurrence::domaines_du_rapport,
                                  Valeurs().entier("NUMPRJ", ids.projet).entier("IDRAP", ids.rapport));
    while (ligne.suivante())
        domaines.append({int(ligne.entier(0)), ligne.texte(1)});
    return domaines;
}

QList<TGroupeDomaines> chargerRegroupementsDomaines(SourceRequetes &base, const IdsRapport &ids)
{
    QList<TGroupeDomaines> groupes;
    TZeltoQuery ligne =
        base.Open(SQL_concurrence::groupes, Valeurs().entier("IDPROJ", ids.projet).entier("IDPROFIL", ids.profil));
    while (ligne.suivante()) {
        const int id = ligne.entier("idgs");
        if (groupes.isEmpty() || groupes.last().id != id)
            groupes.append({id, ligne.texte("nomD"), {}});
        if (!ligne.estNul("idurl"))
            groupes.last().domaines.insert(ligne.entier("idurl"), ligne.texte("nomdomaine"));
    }
    return groupes;
}

static QString nomStocke(QString nom)
{
    return nom.remove('\\').trimmed();
}

GroupesDomaines::GroupesDomaines(SourceRequetes &base, const IdsRapport &ids)
    : m_ids(ids), m_groupes(chargerRegroupementsDomaines(base, ids))
{
}

Valeurs GroupesDomaines::groupe(int id) const
{
    return Valeurs().entier("NUMPRJ", m_ids.projet).entier("IDGS", id);
}

void GroupesDomaines::conclure(Transaction &transaction)
{
    const QList<TGroupeDomaines> groupes = chargerRegroupementsDomaines(transaction, m_ids);
    transaction.valider();
    m_groupes = groupes;
}

int GroupesDomaines::AjouterGroupe(SourceRequetes &base, const QString &nom)
{
    Transaction t(base);
    TZeltoQuery cree =
        t.Open(SQL_concurrence::creer_groupe,
               Valeurs().entier("NUMPRJ", m_ids.projet).entier("IDPROF", m_ids.profil).texte("NOM", nomStocke(nom)));
    cree.suivante();
    conclure(t);
    return cree.entier("idgs");
}

void GroupesDomaines::RenommerGroupe(SourceRequetes &base, int id, const QString &nom)
{
    Transaction t(base);
    t.ExecSQL(SQL_concurrence::renommer_groupe, groupe(id).texte("NOM", nomStocke(nom)));
    conclure(t);
}

void GroupesDomaines::SupprimerGroupe(SourceRequetes &base, int id)
{
    Transaction t(base);
    t.ExecSQL(SQL_concurrence::vider_groupe, groupe(id));
    t.ExecSQL(SQL_concurrence::supprimer_groupe, groupe(id));
    conclure(t);
}

void GroupesDomaines::EnregistrerGroupe(SourceRequetes &base, int id, const QList<int> &domaines)
{
    Transaction t(base);
    t.ExecSQL(SQL_concurrence::vider_groupe, groupe(id));
    t.ExecSQL(SQL_concurrence::ajouter_domaines, groupe(id).entiers("IDURLS", {domaines.begin(), domaines.end()}));
    conclure(t);
}
