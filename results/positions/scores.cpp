#include "results/positions/scores.h"

#include "projects/TGestionnaireParams.h"
#include "querystores/SQL_performance.h"
#include "resources/texts/screens/TextesResultats.h"
#include "results/positions/IndexDataset.h"
#include "results/positions/SommesScores.h"

#include <numeric>

namespace {
// Whether a report has no scores, or older ones than the last change of weights. Dates are read in whole seconds: one
// computation too many is better than scores that miss a change.
bool aNoter(const QDateTime &note, const QDateTime &ponderation)
{
    return !note.isValid() || (ponderation.isValid() && ponderation >= note);
}

struct RapportNote
{
    int id = 0;
    QDateTime note;
};

// The newest of them comes first. They get the same weights, and the date of the transaction's start: weights changed
// meanwhile are later.
void noter(SourceRequetes &base, const IdsRapport &profil, const QList<RapportNote> &rapports,
           const QDateTime &ponderation)
{
    Transaction t(base);
    const auto ids = [&](const RapportNote &rapport) {
        return Valeurs().entier("IDPROJ", profil.projet).entier("IDRAP1", rapport.id);
    };
    for (const RapportNote &rapport : rapports)
        t.Open(SQL_performance::verrouiller_evolution, ids(rapport));
    // Another program may have done it while this one waited.
    if (aNoter(LireDateParamRapport(t, DateDesScores, profil.projet, profil.profil, rapports.first().id), ponderation))
        for (const RapportNote &rapport : rapports) {
            t.ExecSQL(SQL_performance::noter_positions, ids(rapport));
            EnregistrerParamRapportMaintenant(t, DateDesScores, profil.projet, profil.profil, rapport.id);
        }
    t.valider();
}
} // namespace

void ActualiserCacheScores(SourceRequetes &base, const IdsRapport &ids, const ArretDemande &arret)
{
    const QDateTime pondMC = LireDateParamRapport(base, "pondMC", ids.projet, -1, -1);
    const QDateTime pondOrPos = LireDateParamRapport(base, "pondOrPos", -1, -1, -1);
    const QDateTime ponderation = !pondMC.isValid() || pondOrPos > pondMC ? pondOrPos : pondMC;
    QList<RapportNote> rapports;
    for (TZeltoQuery ligne = base.Open(SQL_performance::rapports_finis, Valeurs()
                                                                            .entier("IDPROJ", ids.projet)
                                                                            .entier("IDPROFIL", ids.profil)
                                                                            .entier("IDRAPPORT", ids.rapport)
                                                                            .texte("NOM", DateDesScores));
         ligne.suivante();)
        rapports.append({int(ligne.entier("id")), ligne.date("dateh")});
    if (!rapports.isEmpty() && aNoter(rapports.first().note, ponderation))
        noter(base, ids, rapports.mid(0, 2), ponderation);
    for (qsizetype i = 1; i < rapports.size() && !(arret && arret()); ++i)
        if (!rapports[i].note.isValid())
            noter(base, ids, {rapports[i]}, {});
}

TTabPositionnement_Score ChargerRapportsScores(SourceRequetes &base, const IdsRapport &ids, const ArretDemande &arret)
{
    ActualiserCacheScores(base, {ids.projet, ids.profil}, arret);
    if (!(arret && arret()))
        SommesScores(base, ids, {}).charger(); // while nobody waits for them yet
    TTabPositionnement_Score scores;
    TZeltoQuery rapport = base.Open(SQL_performance::rapports_notes,
                                    Valeurs().entier("IDPROJ", ids.projet).entier("IDPROFIL", ids.profil));
    while (rapport.suivante())
        scores.append({int(rapport.entier(1)), rapport.date(0), {}, rapport.booleen(2)});
    return scores;
}

void ChargerScoresVisibilite(SourceRequetes &base, const IdsRapport &ids, const FiltreScore &filtre,
                             const TdatasetOR &dataset, TTabPositionnement_Score &scores)
{
    QHash<int, int> entrees;
    for (int i = scores.size() - 1; i >= 0; --i) {
        scores[i].scores = QList<double>(dataset.urls.size(), 0);
        scores[i].sansReponse = false;
        entrees.insert(scores[i].idRapport, i);
    }
    const SommesScores sommes(base, ids, filtre);
    const IndexDataset index(dataset);
    for (const auto &[idRapport, idSite, score] : sommes.charger()) {
        const int entree = entrees.value(idRapport, -1), site = index.indiceURLParId(idSite);
        if (entree >= 0 && site >= 0)
            scores[entree].scores[site] = score;
    }
    for (TZeltoQuery muet = sommes.lireSansReponse(); muet.suivante();)
        if (const int entree = entrees.value(muet.entier(0), -1); entree >= 0)
            scores[entree].sansReponse = true;
}

TTabPositionnement_RepartitionScore ChargerRepartitionScore(SourceRequetes &base, const TdatasetOR &dataset,
                                                            const Tgroupe_ListeMC &groupesMC,
                                                            const QList<TGestionUnGroupeURL> &groupesURL,
                                                            PartsDuScore par, int site1, int site2)
{
    TTabPositionnement_RepartitionScore parts;
    const auto ajouter = [&](const auto &elements) {
        for (const auto &element : elements)
            parts.append({element.id, element.nom});
    };
    if (par == PartsDuScore::Moteurs)
        ajouter(dataset.moteurs);
    else if (par == PartsDuScore::GroupesMC)
        ajouter(groupesMC);
    else
        ajouter(groupesURL);
    QHash<int, int> places;
    for (int i = parts.size() - 1; i >= 0; --i)
        places.insert(parts[i].id, i);

    Valeurs valeurs = Valeurs()
                          .entier("IDPROJ", dataset.idProjet)
                          .entier("IDRAPPORT", dataset.idRapport)
                          .entier("IDURL1", site1)
                          .entier("IDURL2", site2);
    valeurs.brut("ADS", site2 == -1 ? QString() : " OR \"idurl\"=[*IDURL2*]");
    TZeltoQuery ligne = base.Open(par == PartsDuScore::Moteurs     ? SQL_performance::score_par_moteur
                                  : par == PartsDuScore::GroupesMC ? SQL_performance::score_par_groupe_mots_cles
                                                                   : SQL_performance::score_par_groupe_url,
                                  valeurs);
    while (ligne.suivante()) {
        const int place = places.value(ligne.entier(1), -1);
        if (place >= 0)
            (ligne.entier(0) == site1 ? parts[place].site : parts[place].autresSites) = ligne.reel(2);
    }
    return parts;
}

int entreePrecedente(const TTabPositionnement_Score &scores, int entree)
{
    int precedente = -1;
    for (int i = 0; entree >= 0 && i < scores.size(); ++i)
        if (scores[i].idRapport < scores[entree].idRapport &&
            (precedente < 0 || scores[i].idRapport > scores[precedente].idRapport))
            precedente = i;
    return precedente;
}

QString avisIncomplet(const TTabPositionnement_Score &scores, int entree)
{
    const int precedente = entreePrecedente(scores, entree);
    if (precedente < 0)
        return entree >= 0 && scores[entree].incomplet ? TextesResultats::nombresIncomplets() : QString();
    return scores[entree].incomplet       ? TextesResultats::rapportIncomplet()
           : scores[precedente].incomplet ? TextesResultats::precedentIncomplet()
                                          : QString();
}

QList<int> TrierURLParScore(const TTabPositionnement_Score &scores, int nombre, int entree)
{
    QList<int> ordre(nombre);
    std::iota(ordre.begin(), ordre.end(), 0);
    if (entree >= 0 && entree < scores.size()) {
        const QList<double> &valeurs = scores[entree].scores;
        std::stable_sort(ordre.begin(), ordre.end(), [&](int a, int b) { return valeurs.value(a) > valeurs.value(b); });
    }
    return ordre;
}
