#include "UExport/PUBLIC/u_pdf/Tpdf_ligne.h"

#include "runtime/arrondis.h"

#include <cmath>
#include <numeric>

constexpr int AUTOMATIQUE = 1, LARGEUR_LISIBLE = 200;

QList<int> RepartirColonnes(QList<int> largeurs, int total)
{
    if (largeurs.isEmpty())
        return {};
    for (int &largeur : largeurs)
        largeur = std::clamp(largeur, 0, total);
    const auto somme = [&largeurs] { return std::accumulate(largeurs.begin(), largeurs.end(), 0); };
    int automatiques = int(largeurs.count(AUTOMATIQUE));
    const int lisible = std::min(LARGEUR_LISIBLE, total / int(largeurs.size()));
    const int fixes = somme() - automatiques, place = total - automatiques * lisible;

    const int sacrifiee =
        automatiques > 0 ? (total - fixes) / automatiques : std::ranges::max(largeurs) - (fixes - total);
    if (sacrifiee < lisible * 3 / 4)
        for (int &largeur : largeurs)
            if (largeur > AUTOMATIQUE)
                largeur = std::max(2, int(qint64(largeur) * place / fixes));

    int reste = total - (somme() - automatiques);
    for (int &largeur : largeurs) {
        if (largeur == AUTOMATIQUE) {
            largeur = arrondirEntier(double(reste) / automatiques--);
            reste -= largeur;
        }
    }
    *std::ranges::max_element(largeurs) -= std::max(0, somme() - total);
    return largeurs;
}
