#include "collection/pages/ClassementMots.h"

#include <algorithm>

ClassementMots::ClassementMots(const Tan &page, ZonePage zone)
    : m_page(page), m_zone(zone), m_mots(page.mots().size()), m_raretes(m_mots.size(), 1.0)
{
    for (const Tpage_FullLigne &ligne : page.lignes()) {
        if (!retient(ligne))
            continue;
        for (const int numero : page.motsDe(ligne)) {
            Tpage_Mot &mot = m_mots[numero];
            if (mot.occurrences++ == 0) {
                mot.texte = page.mots()[numero].texte;
                mot.ignore = page.mots()[numero].ignore;
                m_ordre.push_back(numero);
            }
            mot.poids += poidsDeLaZone(ligne.zone);
            m_significatifs += !mot.ignore;
        }
    }
}

void ClassementMots::ponderer(int numero, double rarete)
{
    m_raretes[numero] = rarete;
    m_mots[numero].poids = float(m_mots[numero].poids * float(rarete));
}

void ClassementMots::classerMots()
{
    std::ranges::stable_sort(m_ordre, std::greater(), [this](int numero) { return m_mots[numero].poids; });
}

double ClassementMots::GetMaxScore() const
{
    double total = 0;
    for (const Tpage_Mot &mot : m_mots)
        if (!mot.ignore)
            total += mot.poids;
    return total;
}
