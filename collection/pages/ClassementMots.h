#pragma once

#include "collection/pages/Tan.h"

// The words of one zone of a page, or of all zones, to be weighted and ranked. Worked out from the lines
// of the page, which must outlive it. Words have the numbers that they have in the page.
class ClassementMots
{
public:
    ClassementMots(const Tan &page, ZonePage zone);

    const Tan &page() const { return m_page; }
    bool retient(const Tpage_FullLigne &ligne) const { return m_zone == ZonePage::Toutes || ligne.zone == m_zone; }

    // The numbers of the zone's words: in order of first appearance, then as classerMots() left them.
    const std::vector<int> &ordre() const { return m_ordre; }
    const Tpage_Mot &getMot(int numero) const { return m_mots[numero]; }
    // How rare the word is in the language; 1 until it is weighted.
    double rarete(int numero) const { return m_raretes[numero]; }
    // Multiplies the weight, anew at each call.
    void ponderer(int numero, double rarete);
    // The heaviest first; equal ones keep their order.
    void classerMots();

    // Weight and occurrences of all significant words.
    double GetMaxScore() const;
    int Get_MOTCLESIGNIFICATIF() const { return m_significatifs; }

private:
    const Tan &m_page;
    ZonePage m_zone;
    std::vector<Tpage_Mot> m_mots;
    std::vector<double> m_raretes;
    std::vector<int> m_ordre;
    int m_significatifs = 0;
};
