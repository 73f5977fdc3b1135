#pragma once

#include "collection/pages/Tan.h"
#include "results/page/TGestionnaireCacheOccMcFr.h"

#include <array>

// A word or an expression, with its figures rounded as they are shown.
struct ValeursMotCle
{
    QString texte;
    qint64 poids = 0;
    double densitePonderee = 0; // per cent of the weight of the zone's significant words
    int occurrences = 0;
    double densite = 0; // per cent of their occurrences

    QString texteDensitePonderee() const;
    QString texteDensite() const;
};
using TTableauContenu = std::vector<ValeursMotCle>;

// The significant words and the expressions of a zone, the heaviest first. Without a corpus words aren't weighted
// by their rarity.
TTableauContenu tableauContenu(const Tan &page, ZonePage zone, const Corpus *corpus);
// All 0 for one that isn't there.
ValeursMotCle valeursMotCle(const TTableauContenu &tableau, const QString &motCle);

inline constexpr std::array ZONES_BALISES = {ZonePage::Titre, ZonePage::H1, ZonePage::H2,    ZonePage::H3,
                                             ZonePage::H4,    ZonePage::H5, ZonePage::Texte, ZonePage::Lien};
// "TOUS" for all zones.
QString nomBalise(ZonePage zone);

// Lines and words of each zone, and of all together.
class TRepartitionContenuParBalise
{
public:
    // With a word, only that one counts, and the lines that hold it.
    explicit TRepartitionContenuParBalise(const Tan &page, const QString &mot = {});
    int lignes(ZonePage zone) const { return m_lignes[int(zone)]; }
    int mots(ZonePage zone) const { return m_mots[int(zone)]; }

private:
    std::array<int, ZONES_BALISES.size() + 1> m_lignes{}, m_mots{};
};
