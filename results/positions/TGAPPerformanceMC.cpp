#include "results/positions/TGAPPerformanceMC.h"

#include "querystores/SQL_performance.h"

#include <cmath>

TGAPPerformanceMC::TGAPPerformanceMC(SourceRequetes &base, const RapportPositions &rapport,
                                     const ChoixPerformance &choix)
    : TGAPPerformance(base, rapport, choix, TGAPGestionRecupAna::ParMotCle)
{
    int potentielMaximum = 0;
    for (const Releve &releve : std::as_const(m_releves))
        m_rapports << calculer(base, releve, potentielMaximum);
}

TGAPRapportMC TGAPPerformanceMC::calculer(SourceRequetes &base, const Releve &releve, int &potentielMaximum) const
{
    QMap<std::pair<int, int>, double> meilleurs; // of the pages on one engine only one counts
    for (const Position &p : releve.positions) {
        double &meilleur = meilleurs[{p.idmc, p.idor}];
        meilleur = std::max(meilleur, p.score);
    }
    QHash<int, double> scores;
    for (const auto [requete, score] : meilleurs.asKeyValueRange())
        scores[requete.first] += score;

    TGAPRapportMC rapport{releve.rapport, {}};
    for (const Tindmc &motCle : m_dataset.motsCles)
        rapport.lignes.emplaceBack().score = scores.value(motCle.id);

    TZeltoQuery mesures = base.Open(SQL_performance::visites_par_mot_cle, valeursDe(rapport.periode));
    while (mesures.suivante())
        if (const int place = m_index.indiceMCParId(mesures.entier("idmc")); place >= 0)
            rapport.lignes[place].mesurer(lireMesures(mesures));

    for (TGAPUnePerf &perf : rapport.lignes) {
        perf.potentiel = potentielDeTrafic(perf.nbVisites, perf.score);
        potentielMaximum = std::max(potentielMaximum, perf.potentiel);
    }
    if (potentielMaximum > 0)
        for (TGAPUnePerf &perf : rapport.lignes)
            perf.potentiel = int(std::ceil(4.0 * perf.potentiel / potentielMaximum));
    return rapport;
}

QList<LignePerformance> TGAPPerformanceMC::tableau() const
{
    const bool mesuresComparees = compare() && actuel().memesMesures(*precedent());
    QList<LignePerformance> lignes;
    for (int place : actuel().ordreDesScores()) {
        const TGAPUnePerf &perf = actuel().lignes[place], &avant = m_rapports.last().lignes[place];
        LignePerformance &ligne = lignes.emplaceBack();
        ligne.idmc = m_dataset.motsCles[place].id;
        ligne.nom = m_dataset.motsCles[place].mc;
        ligne.score = {arrondirAuDessus(perf.score),
                       ecart(scoreCompare(ligne.idmc), arrondirAuDessus(perf.score), arrondirAuDessus(avant.score))};
        if (sansReponse(ligne.idmc))
            ligne.score = {};
        ligne.potentiel = perf.potentiel;
        ligne.visites = {perf.nbVisites, ecart(mesuresComparees, perf.nbVisites, avant.nbVisites)};
        ligne.tauxConversion = {arrondir(perf.tauxConversion(), 1),
                                ecart(mesuresComparees, perf.tauxConversion(), avant.tauxConversion())};
        ligne.chiffreAffaires = {perf.chiffreAffaires,
                                 ecart(mesuresComparees, perf.chiffreAffaires, avant.chiffreAffaires)};
        if (!actuel().aDesConversions())
            ligne.tauxConversion = ligne.chiffreAffaires = {};
    }
    noterPotentiels(lignes);
    return lignes;
}

DetailMotCle TGAPPerformanceMC::detailMotCle(SourceRequetes &base, int idMc) const
{
    const auto rangs = [&](const Releve &releve) {
        QMap<std::pair<int, QString>, int> meilleurs; // by engine and page
        for (const Position &p : releve.positions)
            if (p.idmc == idMc && !meilleurs.contains({p.idor, p.page}))
                meilleurs.insert({p.idor, p.page}, p.position);
        return meilleurs;
    };
    const auto mesurer = [&](const PeriodeTrafic &periode) {
        QHash<int, TGAPUneValeur> parMoteur;
        TZeltoQuery ligne = base.Open(SQL_performance::visites_du_mot_cle, valeursDe(periode).entier("IDMC", idMc));
        while (ligne.suivante())
            parMoteur.insert(ligne.entier("idor"), lireMesures(ligne));
        return parMoteur;
    };
    const Periodes periodes = periodesDuDetail(m_recups);
    const auto mesures = mesurer(periodes.actuelle), mesuresAvant = mesurer(periodes.comparee);
    const auto actuels = rangs(m_releves.first()), anciens = rangs(m_releves.last());

    DetailMotCle detail;
    detail.avecAnalytics = !periodes.actuelle.vide();
    for (const auto [cle, rang] : actuels.asKeyValueRange()) {
        const auto &[idOr, page] = cle;
        const auto chiffre = [&, idOr = idOr](auto lire, int decimales) {
            const auto valeur = [&](const QHash<int, TGAPUneValeur> &parMoteur) {
                return parMoteur.contains(idOr) ? std::optional<double>(std::invoke(lire, parMoteur[idOr]))
                                                : std::nullopt;
            };
            return periodes.comparer(valeur(mesures), valeur(mesuresAvant), decimales);
        };
        const auto siConnu = [](const TGAPUneValeur &valeur, double chiffre) {
            return valeur.clics ? std::nullopt : std::optional(chiffre);
        };
        const auto taux = [&](const TGAPUneValeur &v) { return siConnu(v, arrondir(v.tauxConversion())); };
        const auto revenu = [&](const TGAPUneValeur &v) { return siConnu(v, v.chiffreAffaires); };
        detail.lignes.append({idOr, m_dataset.NomOR(idOr), page, comparerRang(idOr, idMc, rang, anciens.value(cle)),
                              chiffre(&TGAPUneValeur::nbVisites, 0), chiffre(taux, 0), chiffre(revenu, 2)});
    }
    std::ranges::stable_sort(detail.lignes, {}, [](const auto &l) { return std::pair(l.idor, l.position.rang); });
    return detail;
}
