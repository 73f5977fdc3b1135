#include "results/positions/TNbPosGestionGraph.h"

#include "querystores/SQL_performance.h"
#include "results/positions/IndexDataset.h"
#include "results/positions/RequetesEchouees.h"
#include "results/positions/TEvoPosGestionGraph.h"

void TNbPosGestionGraph::Charger(SourceRequetes &base, const TdatasetOR &dataset, const IdsRapport &ids,
                                 const Filtre &filtre, QDate aujourdhui)
{
    m_filtre = filtre;
    m_filtre.groupe = nullptr;
    const Valeurs profil = Valeurs().entier("IDPROJ", ids.projet).entier("IDPROF", ids.profil);
    TZeltoQuery rapport =
        base.Open(SQL_performance::rapports_depuis,
                  Valeurs(profil).entier("IDRAP", ids.rapport).date("DATED", debutPeriode(filtre.nbMois, aujourdhui)));
    m_rapports.clear();
    QStringList rapports;
    QHash<int, int> places;
    while (rapport.suivante()) {
        places.insert(rapport.entier("id"), m_rapports.size());
        rapports << QString::number(rapport.entier("id"));
        m_rapports.append({int(rapport.entier("id")), rapport.date("date")});
    }
    m_resultats = QList<QList<int>>(dataset.urls.size(), QList<int>(m_rapports.size(), 0));
    if (m_rapports.isEmpty())
        return;

    QString motsCles;
    QSet<int> duGroupe;
    if (filtre.groupe) {
        QStringList ids{"-1"}; // an empty group finds nothing
        for (const auto &motCle : filtre.groupe->motsCles) {
            ids << QString::number(motCle->id);
            duGroupe << motCle->id;
        }
        motsCles = "AND idmc in (" + ids.join(',') + ')';
    }
    const IndexDataset index(dataset);
    TZeltoQuery ligne = base.Open(SQL_performance::nombre_de_positions,
                                  Valeurs(profil)
                                      .brut("CONDRAP", rapports.join(','))
                                      .brut("CONDMC", motsCles)
                                      .brut("CONDOR", filtre.idOr > 0 ? QString("AND idor=%1").arg(filtre.idOr) : "")
                                      .entier("POSD", filtre.posDebut)
                                      .entier("POSF", filtre.posFin));
    while (ligne.suivante()) {
        const int i = index.indiceURLParId(ligne.entier("idurl")), j = places.value(ligne.entier("idrapport"), -1);
        if (i >= 0 && j >= 0)
            m_resultats[i][j] = ligne.entier("nb");
    }
    for (const RequeteMotCle &echec : chargerRequetesEchouees(base, ids.projet, places.keys()))
        if ((filtre.idOr <= 0 || echec.idOr == filtre.idOr) && (!filtre.groupe || duGroupe.contains(echec.idMc)))
            m_rapports[places.value(echec.idRapport)].incomplet = true;
}
