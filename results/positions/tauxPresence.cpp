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
        int abouties = 0, presentes = 0, echouees = 0;
        for (int motCle = 0; motCle < dataset.motsCles.size(); ++motCle) {
            if (f.groupeMC >= 1 && !duGroupe.contains(dataset.motsCles[motCle].id))
                continue;
            for (int moteur = 0; moteur < dataset.moteurs.size(); ++moteur) {
                if (f.moteur >= 1 && dataset.moteurs[moteur].id != f.moteur)
                    continue;
                if (trouvees->echecs.contient(dataset.moteurs[moteur].id, dataset.motsCles[motCle].id)) {
                    ++echouees;
                    continue;
                }
                ++abouties;
                const int rang = site < 0 ? 0 : cube.rang({motCle, moteur, site}).rang;
                presentes += rang >= 1 && rang <= dernierRang(f.top);
            }
        }
        presence.incomplets |= echouees > 0;
        presence.taux << (abouties > 0   ? arrondirEntier(presentes * 100.0 / abouties)
                          : echouees > 0 ? TAUX_INCONNU
                                         : 0);
    }
    return presence;
}
