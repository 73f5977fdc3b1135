#include "results/positions/TGAPInfoAnalytics.h"

#include "querystores/SQL_performance.h"
#include "results/positions/TGAPGestionRecupAna.h"

#include <QHash>
#include <QMap>

TGAPUneValeur &TGAPUneValeur::operator+=(const TGAPUneValeur &autre)
{
    nbVisites += autre.nbVisites;
    nbObjectifs += autre.nbObjectifs;
    chiffreAffaires += autre.chiffreAffaires;
    return *this;
}

TGAPInfoAnalytics::TGAPInfoAnalytics(SourceRequetes &base, const TdatasetOR &dataset, int nbSemaine,
                                     const TEvoPos &evolution)
{
    const TGAPGestionRecupAna recups(base, dataset.idProjet, TGAPGestionRecupAna::ParMotCle);
    const QDate rapport = evolution.date.date(), jour = rapport.addDays(-recups.recul(rapport, dataset));
    dateFin = rapport.addDays(7 - rapport.dayOfWeek());
    for (const TindUrl &site : dataset.urls) {
        const PeriodeTrafic periode = recups.periode(site.id, nbSemaine, jour);
        if (periode.vide())
            continue;
        m_recups.insert(site.id, periode.recups);
        dateFin = periode.fin;
    }
    dateDebut = dateFin.addDays(1 - 7 * nbSemaine);
    valeurs.resize(evolution.lignes.size());
    if (m_recups.isEmpty())
        return;

    QMap<int, QHash<std::pair<int, int>, int>> places; // by site: engine and keyword
    for (int i = evolution.lignes.size() - 1; i >= 0; --i) {
        const TUneEvoPos &ligne = evolution.lignes[i];
        if (!m_recups.contains(ligne.idurl))
            continue;
        valeurs[i] = TGAPUneValeur();
        places[ligne.idurl].insert({ligne.idor, ligne.idmc}, i);
    }
    for (auto site = places.cbegin(); site != places.cend(); ++site) {
        Valeurs condition = Valeurs().entier("NUMPRJ", dataset.idProjet).brut("CONDRECUP", "false");
        for (qint64 recup : m_recups.value(site.key()))
            condition.fragment("CONDRECUP", ' ' + Enonce(SQL_performance::ou_releve).sql,
                               Valeurs().entier("IDRECUP", recup));
        TZeltoQuery ligne = base.Open(SQL_performance::visites_par_moteur_et_mot_cle, condition);
        while (ligne.suivante()) {
            const int place = site->value({int(ligne.entier("id")), int(ligne.entier("idmc"))}, -1);
            if (place < 0)
                continue;
            *valeurs[place] += {int(ligne.entier("vis")), int(ligne.entier("obj")), ligne.reel("rev")};
            aDesValeurs = true;
        }
    }
}
