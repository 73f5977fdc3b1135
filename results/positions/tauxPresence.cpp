#include "results/positions/tauxPresence.h"

#include "results/positions/meilleuresPositions.h"
#include "runtime/arrondis.h"

namespace {
int dernierRang(Top top)
{
    return top == Top::Dix ? 10 : top == Top::Trois ? 3 : 1;
}

// What each rate counts, as a filter of its own.
QList<FiltreTaux> diviser(const RapportPositions &rapport, TauxPar par, const FiltreTaux &filtre)
{
    QList<FiltreTaux> filtres;
    const auto ajouter = [&](auto FiltreTaux::*champ, auto valeur) { filtres.emplaceBack(filtre).*champ = valeur; };
    switch (par) {
    case TauxPar::Tops:
        for (Top top : {Top::Premier, Top::Trois, Top::Dix})
            ajouter(&FiltreTaux::top, top);
        break;
    case TauxPar::Moteurs:
        for (const TindOr &moteur : rapport.dataset.moteurs)
            ajouter(&FiltreTaux::moteur, moteur.id);
        break;
    case TauxPar::GroupesMC:
        for (const auto &groupe : rapport.groupesMC.groupes())
            ajouter(&FiltreTaux::groupeMC, groupe.id);
        break;
    case TauxPar::Sites:
        for (const TindUrl &site : rapport.dataset.urls)
            ajouter(&FiltreTaux::site, site.id);
        break;
    }
    return filtres;
}

// A request that failed after its first pages has found the ranks on them.
bool aDesRangs(const CubeMeilleurePos &cube, int motCle, int moteur)
{
    for (int site = 0; site < cube.dataset().urls.size(); ++site)
        if (cube.rang({motCle, moteur, site}).rang > 0)
            return true;
    return false;
}
} // namespace

TauxPresence CalculerTauxCouverture(SourceRequetes &base, const RapportPositions &rapport, TauxPar par,
                                    const FiltreTaux &filtre)
{
    const TdatasetOR &dataset = rapport.dataset;
    const PositionsTrouvees::Ptr trouvees = rapport.positions(base);
    const CubeMeilleurePos cube(dataset, *trouvees);
    TauxPresence presence;
    for (const FiltreTaux &f : diviser(rapport, par, filtre)) {
        const int site = rapport.index.indiceURLParId(f.site);
        const QSet<int> duGroupe = rapport.groupesMC.IdsDuGroupe(f.groupeMC);
        int comptees = 0, presentes = 0, echouees = 0;
        for (int moteur = 0; moteur < dataset.moteurs.size(); ++moteur) {
            if (f.moteur >= 1 && dataset.moteurs[moteur].id != f.moteur)
                continue;
            int demandees = 0, muettes = 0;
            for (int motCle = 0; motCle < dataset.motsCles.size(); ++motCle) {
                if (f.groupeMC >= 1 && !duGroupe.contains(dataset.motsCles[motCle].id))
                    continue;
                ++demandees;
                if (trouvees->echecs.contient(dataset.moteurs[moteur].id, dataset.motsCles[motCle].id)) {
                    ++echouees;
                    muettes += !aDesRangs(cube, motCle, moteur);
                }
                const int rang = site < 0 ? 0 : cube.rang({motCle, moteur, site}).rang;
                presentes += rang >= 1 && rang <= dernierRang(f.top);
            }
            if (muettes < demandees)
                comptees += demandees;
        }
        presence.incomplets |= echouees > 0;
        presence.taux << (comptees > 0   ? arrondirEntier(presentes * 100.0 / comptees)
                          : echouees > 0 ? TAUX_INCONNU
                                         : 0);
    }
    return presence;
}
