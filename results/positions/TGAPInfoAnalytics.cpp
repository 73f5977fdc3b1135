#include "results/positions/TGAPInfoAnalytics.h"

#include "querystores/SQL_performance.h"
#include "runtime/dateHeure.h"

#include <QHash>
#include <QMap>

TGAPUneValeur &TGAPUneValeur::operator+=(const TGAPUneValeur &autre)
{
    nbVisites += autre.nbVisites;
    nbObjectifs += autre.nbObjectifs;
    chiffreAffaires += autre.chiffreAffaires;
    return *this;
}

bool TGAPInfoAnalytics::ajouterRecups(TZeltoQuery ligne)
{
    while (ligne.suivante()) {
        m_recups[ligne.entier("idsite")] << ligne.entier("id");
        const QDate debut = ligne.date("datestart").date(), fin = ligne.date("dateend").date();
        dateDebut = dateDebut.isValid() ? std::min(dateDebut, debut) : debut;
        dateFin = dateFin.isValid() ? std::max(dateFin, fin) : fin;
    }
    return !m_recups.isEmpty();
}

void TGAPInfoAnalytics::chargerRecups(SourceRequetes &base, int idProjet, int nbSemaine, const TEvoPos &evolution)
{
    const Valeurs ids = Valeurs().entier("NUMPRJ", idProjet).entier("IDR", evolution.idRapport);
    if (!ajouterRecups(base.Open(SQL_performance::releves_du_jour, ids)) &&
        !ajouterRecups(base.Open(SQL_performance::releves_d_avant, ids))) {
        dateDebut = evolution.date.date().addDays(1 - evolution.date.date().dayOfWeek());
        dateFin = dateDebut.addDays(6);
    }
    const QDate debut = dateFin.addDays(1 - 7 * nbSemaine);
    if (nbSemaine > 1) {
        const QList<int> aJour = m_recups.keys();
        const auto minuit = [](QDate jour) { return dateHeure(jour, QTime(0, 0)); };
        ajouterRecups(
            base.Open(SQL_performance::releves_de_la_periode,
                      Valeurs(ids).date("DATE1", minuit(dateDebut.addDays(-1))).date("DATE2", minuit(debut))));
        // Where Google has stopped giving a site's figures, the weeks before aren't the sum of the period.
        m_recups.removeIf([&aJour](const auto &site) { return !aJour.contains(site.key()); });
    }
    dateDebut = debut;
}

TGAPInfoAnalytics::TGAPInfoAnalytics(SourceRequetes &base, int idProjet, int nbSemaine, const TEvoPos &evolution)
{
    chargerRecups(base, idProjet, nbSemaine, evolution);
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
        Valeurs condition = Valeurs().entier("NUMPRJ", idProjet).brut("CONDRECUP", "false");
        for (int recup : m_recups.value(site.key()))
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
