#include "results/positions/TSynthesePos.h"

#include "querystores/SQL_performance.h"
#include "resources/texts/VariableText.h"

namespace {
QList<TUneLigneResultatSyntPos> sousLignes(const RapportPositions &rapport, TSynthesePos::Repartition repartition,
                                           const QList<TUnResultatSyntPos> &zeros)
{
    QList<TUneLigneResultatSyntPos> lignes;
    const auto ajouter = [&](const auto &elements, auto nom) {
        for (const auto &element : elements)
            lignes.append({element.id, element.*nom, zeros});
    };
    if (repartition == TSynthesePos::ParMoteur)
        ajouter(rapport.dataset.moteurs, &TindOr::nom);
    else if (repartition == TSynthesePos::ParMotCle)
        ajouter(rapport.dataset.motsCles, &Tindmc::mc);
    else if (repartition == TSynthesePos::ParGroupeMC)
        ajouter(rapport.groupesMC.groupes(), &TListeMC::nom);
    return lignes;
}

TZeltoQuery compter(SourceRequetes &base, const IdsRapport &ids, const IntervallesSynthese &intervalles,
                    const TSynthesePos::Filtre &filtre)
{
    static constexpr const char *Colonnes[] = {"0", "P.idor", "P.idmc", "G.idg"}; // by Repartition
    QList<qint64> debuts, fins;
    for (const IntervalleSynthese &intervalle : intervalles) {
        debuts << intervalle.debut;
        fins << intervalle.fin;
    }
    const bool avecGroupes = filtre.groupeMC >= 1 || filtre.repartition == TSynthesePos::ParGroupeMC;
    return base.Open(SQL_performance::nombres_par_intervalle,
                     Valeurs()
                         .entier("IDPROJ", ids.projet)
                         .entier("IDRAP", ids.rapport)
                         .entier("IDRAPPREC", filtre.idRapportCompare)
                         .entiers("DEBUTS", debuts)
                         .entiers("FINS", fins)
                         .brut("IDU", Colonnes[filtre.repartition])
                         .brut("GROUPES", avecGroupes ? Enonce(SQL_performance::joindre_groupes).sql : QString())
                         .entier("FILTREOR", filtre.moteur)
                         .entier("FILTREGMC", filtre.groupeMC));
}
} // namespace

TSynthesePos::TSynthesePos(SourceRequetes &base, const RapportPositions &rapport,
                           const IntervallesSynthese &intervalles, const Filtre &filtre)
    : intervalles(intervalles), repartition(filtre.repartition)
{
    TUnResultatSyntPos zero;
    if (filtre.idRapportCompare >= 1 && filtre.idRapportCompare != rapport.ids.rapport)
        zero.variation = 0;
    const QList<TUnResultatSyntPos> zeros(intervalles.size(), zero);
    const QList<TUneLigneResultatSyntPos> details = sousLignes(rapport, repartition, zeros);
    QHash<int, int> places;
    for (int i = 0; i < details.size(); ++i)
        places.insert(details[i].id, i);
    for (const TindUrl &site : rapport.dataset.urls)
        lignes.append({{site.id, site.url, repartition == ParGroupeMC ? QList<TUnResultatSyntPos>() : zeros}, details});

    TZeltoQuery compte = compter(base, rapport.ids, intervalles, filtre);
    while (compte.suivante()) {
        const int site = rapport.index.indiceURLParId(compte.entier("idurl"));
        if (site < 0)
            continue;
        const int colonne = compte.entier("colonne"), nombre = compte.entier("nb"), avant = compte.entier("nbprec");
        const auto ajouter = [&](TUneLigneResultatSyntPos &ligne) {
            TUnResultatSyntPos &resultat = ligne.resultats[colonne];
            resultat.nombre += nombre;
            if (resultat.variation)
                *resultat.variation += nombre - avant;
        };
        if (repartition != ParGroupeMC)
            ajouter(lignes[site]);
        if (const int place = places.value(compte.entier("idu"), -1); place >= 0)
            ajouter(lignes[site].sousLignes[place]);
    }
}

QString TSynthesePos::entete() const
{
    using VariableText::VueTops;
    return QStringList{VueTops::site(), VueTops::moteurs(), VueTops::motsCles(), VueTops::groupesMC()}[repartition];
}
