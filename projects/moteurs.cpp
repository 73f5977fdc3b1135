#include "projects/moteurs.h"

#include "querystores/SQL_gestionProjets.h"

QList<TOutilDispo> ChargerBibliothequeOR(SourceRequetes &base, Genre genre)
{
    const char *condition = genre == Genre::POS || genre == Genre::LEAD ? "actifposit=true"
                            : genre == Genre::NOT                       ? "actifnoto=true"
                            : genre == Genre::PRES                      ? "actifpres=true"
                                                                        : "true";
    QList<TOutilDispo> bibliotheque;
    TZeltoQuery moteur = base.Open(SQL_gestionProjets::moteurs_offerts, Valeurs().brut("ADS", condition));
    while (moteur.suivante()) {
        TOutilDispo outil;
        outil.id = moteur.entier(0);
        outil.nom = moteur.texte(1);
        outil.pays = moteur.entier(2);
        outil.langue = moteur.entier(3);
        outil.typeOR = moteur.entier(4);
        bibliotheque.append(outil);
    }
    return bibliotheque;
}

QList<ListeMoteurs> ListesOR_Charger(SourceRequetes &base)
{
    QList<ListeMoteurs> listes;
    TZeltoQuery liste = base.Open(SQL_gestionProjets::listes_moteurs);
    while (liste.suivante())
        listes.append({int(liste.entier(0)), liste.texte(1), {}});
    for (ListeMoteurs &l : listes) {
        TZeltoQuery moteur = base.Open(SQL_gestionProjets::moteurs_de_la_liste, Valeurs().entier("IDPANEL", l.id));
        while (moteur.suivante())
            l.moteurs << moteur.entier(0);
    }
    return listes;
}

int ListeOR_Creer(SourceRequetes &base, const QString &nom, const QList<TOutilDispo> &bibliotheque)
{
    Transaction t(base);
    TZeltoQuery liste =
        t.Open(SQL_gestionProjets::creer_liste_moteurs, Valeurs().texte("NOM", QString(nom).remove('\\')));
    liste.suivante();
    const int id = liste.entier(0);
    ListeOR_Enregistrer(t, id, bibliotheque);
    t.valider();
    return id;
}

void ListeOR_Renommer(SourceRequetes &base, int id, const QString &nom)
{
    base.ExecSQL(SQL_gestionProjets::renommer_liste_moteurs,
                 Valeurs().texte("NOM", QString(nom).remove('\\')).entier("IDG", id));
}

void ListeOR_Enregistrer(SourceRequetes &base, int id, const QList<TOutilDispo> &bibliotheque)
{
    QList<qint64> moteurs;
    for (const TOutilDispo &outil : bibliotheque)
        if (outil.selectionne)
            moteurs << outil.id;
    Transaction t(base);
    t.ExecSQL(SQL_gestionProjets::vider_liste_moteurs, Valeurs().entier("ID", id));
    t.ExecSQL(SQL_gestionProjets::remplir_liste_moteurs, Valeurs().entier("ID", id).entiers("IDOR", moteurs));
    t.valider();
}

void ListeOR_Supprimer(SourceRequetes &base, int id)
{
    base.ExecSQL(SQL_gestionProjets::supprimer_liste_moteurs, Valeurs().entier("ID", id)); // its engines go with it
}

void ListeOR_Appliquer(const ListeMoteurs &liste, QList<TOutilDispo> &bibliotheque)
{
    for (TOutilDispo &outil : bibliotheque)
        outil.selectionne = liste.moteurs.contains(outil.id);
}
