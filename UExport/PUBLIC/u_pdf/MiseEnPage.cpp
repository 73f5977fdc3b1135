#include "UExport/PUBLIC/u_pdf/MiseEnPage.h"

// More than this of titles, or of a header, would leave the next page no room for what they announce.
constexpr int HAUTEUR_DES_TITRES = 900;
// A text that is split starts where there is room for a few lines.
constexpr int DEBUT_MINIMAL = 200;

static bool estSecable(const BandePDF &bande)
{
    return std::ranges::any_of(bande.cellules, [](const CellulePDF &cellule) { return cellule.lignes.size() > 1; });
}

// Takes off the top of a band what fits into that height, and at least one line of each cell.
static BandePDF couper(BandePDF &bande, int hauteur)
{
    bande.hauteurMinimale = 0;
    BandePDF haut = bande;
    for (qsizetype i = 0; i < bande.cellules.size(); ++i) {
        CellulePDF &reste = bande.cellules[i];
        int place =
            hauteur - bande.bordures.top() - bande.bordures.bottom() - reste.marges.top() - reste.marges.bottom();
        qsizetype prises = 0;
        while (prises < reste.lignes.size() && ((place -= reste.lignes[prises].hauteur) >= 0 || prises == 0))
            ++prises;
        haut.cellules[i].lignes.resize(prises);
        reste.lignes.remove(0, prises);
        haut.cellules[i].centree = reste.centree = false;
    }
    return haut;
}

int MiseEnPage::debut(const BandePDF &bande) const
{
    if (!m_pages.last().isEmpty())
        return m_y + bande.espaceAvant;
    return bande.margeHaute + (m_pages.size() == 1 ? bande.espaceAvant : 0);
}

void MiseEnPage::placer(BandePDF bande)
{
    bande.y = debut(bande);
    m_y = bande.y + bande.hauteur();
    m_pages.last().append(std::move(bande));
}

void MiseEnPage::poser(BandePDF bande, bool surUneNouvellePage, int limite)
{
    const auto tient = [&] { return debut(bande) + bande.hauteur() <= limite; };
    if (surUneNouvellePage || !tient()) {
        const int page = limite - bande.margeHaute - (m_entete ? m_entete->hauteur() : 0);
        const bool aCouper = bande.hauteur() > page && estSecable(bande);
        if (surUneNouvellePage || !aCouper || debut(bande) + DEBUT_MINIMAL > limite)
            tournerPage(true, bande.groupe);
        // Under its titles a text may still be too tall, and is split; a picture has to leave them.
        while (!tient() && estSecable(bande)) {
            placer(couper(bande, limite - debut(bande)));
            tournerPage(false, false);
        }
        if (!tient())
            tournerPage(false, bande.groupe);
    }
    placer(std::move(bande));
}

qsizetype MiseEnPage::premierTitreEnAttente() const
{
    const PagePDF &page = m_pages.last();
    qsizetype premier = page.size();
    while (premier > m_repetees && page[premier - 1].avecLaSuivante && m_y - page[premier - 1].y <= HAUTEUR_DES_TITRES)
        --premier;
    return premier;
}

// The group of which the row at that place is.
std::optional<BandePDF> MiseEnPage::groupeAvant(qsizetype place) const
{
    const PagePDF &page = m_pages.last();
    while (--place > m_placeEntete)
        if (page[place].groupe)
            return page[place];
    return std::nullopt;
}

void MiseEnPage::tournerPage(bool avecLesTitres, bool groupeSuit)
{
    const qsizetype restent = avecLesTitres ? premierTitreEnAttente() : m_pages.last().size();
    if (restent <= m_repetees) // the next page would start like this one
        return;
    const PagePDF titres = m_pages.last().mid(restent);
    const bool enteteSuit = m_placeEntete >= restent;
    PagePDF repetees;
    if (m_entete && !enteteSuit) {
        repetees.append(*m_entete);
        if (const auto groupe = groupeAvant(restent);
            groupe && !(titres.isEmpty() ? groupeSuit : titres.first().groupe))
            repetees.append(*groupe);
    }
    m_pages.last().resize(restent);
    m_y = m_pages.last().last().y + m_pages.last().last().hauteur();

    if (m_pied && !enteteSuit)
        placer(*m_pied);
    m_pages.append(PagePDF());
    m_y = 0;
    m_placeEntete = enteteSuit ? m_placeEntete - restent : -1;
    m_repetees = repetees.size();
    for (const BandePDF &bande : repetees)
        placer(bande);
    if (m_repetees)
        espacer(m_espaceSousEntete);
    for (const BandePDF &titre : titres)
        placer(titre);
}

void MiseEnPage::poserDessous(const BandePDF &bande)
{
    placer(bande);
}

void MiseEnPage::espacer(int hauteur)
{
    if (!m_pages.last().isEmpty())
        m_y += hauteur;
}

void MiseEnPage::detacher()
{
    if (!m_pages.last().isEmpty())
        m_pages.last().last().avecLaSuivante = false;
}

void MiseEnPage::repeterEntete(std::optional<BandePDF> pied, int espace)
{
    m_espaceSousEntete = espace;
    m_pied = std::move(pied);
    m_placeEntete = m_pages.last().size() - 1;
    if (m_pages.last().last().hauteur() <= HAUTEUR_DES_TITRES)
        m_entete = m_pages.last().last();
}

void MiseEnPage::finirEntete()
{
    m_entete = m_pied = std::nullopt;
    m_placeEntete = -1;
}
