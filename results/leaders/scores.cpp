#include "results/leaders/scores.h"

#include "projects/chargement.h"
#include "querystores/SQL_concurrence.h"

static Valeurs valeursFiltre(const RapportLeaders &rapport, const FiltreLeaders &filtre)
{
    return Valeurs()
        .entier("IDPROJ", rapport.ids.projet)
        .entier("IDOR", filtre.moteur)
        .entier("IDMC", filtre.motCle)
        .entier("IDGMC", filtre.groupeMC);
}

static Valeurs resultatsNotes(const RapportLeaders &rapport, int idRapport, const FiltreLeaders &filtre)
{
    // A domain counts under a group, and in another spelling under the domain itself, which has the negative id.
    QMap<int, int> places;
    for (const TGroupeDomaines &groupe : rapport.groupes)
        for (int domaine : groupe.domaines.keys())
            places[rapport.autresEcritures.value(domaine, domaine)] = groupe.id;
    for (const auto &[domaine, retenu] : rapport.autresEcritures.asKeyValueRange())
        places[domaine] = places.value(retenu, -retenu);
    const QList<int> domaines = places.keys(), groupes = places.values();
    return Valeurs()
        .entier("IDPROJ", rapport.ids.projet)
        .fragment("RESULTATS", SQL_concurrence::resultats_notes,
                  valeursFiltre(rapport, filtre)
                      .entier("IDRAP", idRapport)
                      .entiers("DOMAINES", {domaines.begin(), domaines.end()})
                      .entiers("GROUPES", {groupes.begin(), groupes.end()}));
}

QList<TIndleader> calculerScoresLeaders(SourceRequetes &base, const RapportLeaders &rapport, int idRapport,
                                        const FiltreLeaders &filtre)
{
    QList<TIndleader> leaders;
    TZeltoQuery ligne = base.Open(SQL_concurrence::classement, resultatsNotes(rapport, idRapport, filtre));
    while (ligne.suivante()) {
        const int id = ligne.entier("idrgp");
        const TGroupeDomaines *groupe = rapport.groupe(id);
        leaders.append({groupe ? libelleGroupe(*groupe) : ligne.texte("site"), id, int(ligne.entier("indice"))});
    }
    if (leaders.isEmpty())
        exigerRapport(base, {rapport.ids.projet, rapport.ids.profil, idRapport});
    return leaders;
}

bool avecRequetesEchouees(SourceRequetes &base, const RapportLeaders &rapport, const QList<qint64> &idRapports,
                          const FiltreLeaders &filtre)
{
    const Valeurs valeurs = valeursFiltre(rapport, filtre).entiers("RAPPORTS", idRapports);
    return base.Open(SQL_concurrence::une_requete_echouee, valeurs).suivante();
}

QHash<int, QList<PageNotee>> noterPages(SourceRequetes &base, const RapportLeaders &rapport, const QList<int> &leaders,
                                        const FiltreLeaders &filtre)
{
    QHash<int, QList<PageNotee>> pages;
    TZeltoQuery ligne = base.Open(
        SQL_concurrence::meilleures_pages,
        resultatsNotes(rapport, rapport.ids.rapport, filtre).entiers("IDS", {leaders.begin(), leaders.end()}));
    while (ligne.suivante())
        pages[ligne.entier(0)].append({ligne.texte(1), ligne.reel(2)});
    return pages;
}
