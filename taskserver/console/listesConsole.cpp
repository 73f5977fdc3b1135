#include "taskserver/console/listesConsole.h"

#include "projects/valeursIds.h"
#include "querystores/SQL_console.h"

QList<TProjetConsole> TGestionnaireProjetConsole::ChargerAvecExemple(SourceRequetes &base)
{
    QList<TProjetConsole> projets;
    for (TZeltoQuery q = base.Open(SQL_console::projets); q.suivante();)
        projets.append({int(q.entier("id")), q.texte("nomD")});
    return projets;
}

QList<TProjetConsole> TGestionnaireProjetConsole::Charger(SourceRequetes &base)
{
    QList<TProjetConsole> projets = ChargerAvecExemple(base);
    projets.removeIf([](const TProjetConsole &projet) { return projet.id == PROJET_EXEMPLE; });
    return projets;
}

QList<TProjetConsole> TGestionnaireProjetConsole::Charger(SourceRequetes &base, int idProjet)
{
    for (const TProjetConsole &projet : Charger(base))
        if (projet.id == idProjet)
            return {projet};
    throw Erreur(QString("unknown project %1").arg(idProjet));
}

QList<TAnalyseConsole> TGestionnaireAnalyseConsole::Charger(SourceRequetes &base, int idProjet)
{
    QList<TAnalyseConsole> analyses;
    for (TZeltoQuery q = base.Open(SQL_console::profils, Valeurs().entier("IDPROJET", idProjet)); q.suivante();)
        analyses.append({{idProjet, int(q.entier("id"))}, q.texte("nomProfil")});
    return analyses;
}

static QList<TRapportConsole> lireRapports(SourceRequetes &base, const Enonce &enonce, int idProjet, Valeurs age)
{
    QList<TRapportConsole> rapports;
    for (TZeltoQuery q = base.Open(enonce, age.entier("ID_PROJET", idProjet)); q.suivante();)
        rapports.append(
            {{idProjet, int(q.entier("idAnalyse")), int(q.entier("idRapport"))}, genreProfil(q.texte("typ"))});
    return rapports;
}

QList<TRapportConsole> TGestionnaireRapportConsole::ChargerParMois(SourceRequetes &base, int idProjet, int mois)
{
    return lireRapports(base, SQL_console::rapports_plus_anciens, idProjet, Valeurs().entier("NB_MONTH", mois));
}

QList<TRapportConsole> TGestionnaireRapportConsole::ChargerParJours(SourceRequetes &base, int idProjet, int jours)
{
    return lireRapports(base, SQL_console::rapports_plus_recents, idProjet, Valeurs().entier("NB_DAY", jours));
}

bool RapportAvecPositions(SourceRequetes &base, const IdsRapport &ids)
{
    return base.Open(SQL_console::une_position, projetEtRapport(ids)).suivante();
}
