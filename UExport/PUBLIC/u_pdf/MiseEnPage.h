#pragma once

#include "UExport/PUBLIC/u_pdf/PagePDF.h"

// Puts bands on pages, one below the other.
class MiseEnPage
{
public:
    static constexpr int BAS_DE_PAGE = 2770;

    // Where the last band ends; 0 on an empty page.
    int y() const { return m_y; }

    // A band that would pass `limite` moves whole to the next page, one that is taller than a page is split by lines.
    // Bands that stay with it move too.
    void poser(BandePDF bande, bool surUneNouvellePage = false, int limite = BAS_DE_PAGE);
    // For a note under a table: it stays on this page, in the bottom margin if need be.
    void poserDessous(const BandePDF &bande);
    void espacer(int hauteur);
    // The last band no longer stays with the next.
    void detacher();

    // Until finirEntete(), each further page starts with the band that was put last, then with the group that goes on
    // there, and each ends with `pied`. `espace` is what it keeps free under it there.
    void repeterEntete(std::optional<BandePDF> pied, int espace = 0);
    void finirEntete();

    const QList<PagePDF> &pages() const { return m_pages; }

private:
    int debut(const BandePDF &bande) const;
    void placer(BandePDF bande);
    void tournerPage(bool avecLesTitres, bool groupeSuit);
    qsizetype premierTitreEnAttente() const;
    std::optional<BandePDF> groupeAvant(qsizetype place) const;

    QList<PagePDF> m_pages{PagePDF()};
    int m_y = 0;
    qsizetype m_repetees = 0; // how many bands the page repeats at its top
    std::optional<BandePDF> m_entete, m_pied;
    int m_espaceSousEntete = 0;
    qsizetype m_placeEntete = -1; // of the header itself, while it is on this page
};
