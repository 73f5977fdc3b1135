#pragma once

#include <QByteArray>
#include <QStringList>

#include <cstdint>
#include <span>
#include <vector>

// Where a line of text stands.
enum class ZonePage { Toutes, Titre, H1, H2, H3, H4, H5, Texte, Lien };

// What each occurrence of a word in that zone adds to its weight.
double poidsDeLaZone(ZonePage zone);

// The line that stands for a picture in a link.
inline constexpr QStringView LIGNE_IMAGE = u"[aaaimg]";

struct Tpage_FullLigne
{
    QString texte;
    ZonePage zone;
    int premierMot = 0, nbMots = 0; // see Tan::motsDe
};

// A word in small letters and without accents, or an expression of several.
struct Tpage_Mot
{
    QString texte;
    double poids = 0;
    int occurrences = 0;
    bool ignore = false; // too short or too common to say anything
};

struct Tpage_Link
{
    QString url;   // without its fragment
    QString ancre; // a picture in it is "[IMG]"
    bool nofollow = false;
};

struct Tpage_Image
{
    QString source;
    QString alt;
    int largeur = -1, hauteur = -1; // as the tag gives them
};

// What a reader of pages can do without. The title, the H1 texts, links and pictures are always read.
struct OptionsPage
{
    bool lignes = true;
    bool mots = true;
    size_t liensMax = SIZE_MAX, imagesMax = SIZE_MAX; // further ones are left out
};

// All that is read from one page. It never changes, so threads may share it.
// Addresses stay as written, entities decoded, but for queries that a browser sends in the page's own charset. Resolve
// them against base() with resoudreLien.
class Tan
{
public:
    Tan() = default;
    // Any bytes give a result; an answer that is neither HTML nor text gives an empty one.
    static Tan analyser(const QByteArray &octets, const QString &typeContenu, OptionsPage options = {});

    const QString &GetTitle() const { return m_titre; }
    const QString &GetMetaDescr() const { return m_description; }
    const QStringList &h1() const { return m_h1; }
    bool noindex() const { return m_noindex; }
    bool nofollow() const { return m_nofollow; }

    const QString &Get_BaseHref() const { return m_base; }
    // What the addresses of a page at this address are relative to. Nothing where the page names a base without end.
    QString base(const QString &adresseDeLaPage) const;
    const QString &canonique() const { return m_canonique; }
    const QString &refresh() const { return m_refresh; }
    // The pages of its <frame> tags.
    const QStringList &cadres() const { return m_cadres; }
    // In page order. Two links in a row to one address are one; "javascript:", "mailto:" and "#…" are none.
    const std::vector<Tpage_Link> &liens() const { return m_liens; }
    const std::vector<Tpage_Image> &images() const { return m_images; }

    // Only lines that hold a word.
    const std::vector<Tpage_FullLigne> &lignes() const { return m_lignes; }
    // In order of first appearance, the ignored ones too.
    const std::vector<Tpage_Mot> &mots() const { return m_mots; }
    // The words of a line in their order, as positions in mots().
    std::span<const int> motsDe(const Tpage_FullLigne &ligne) const
    {
        return std::span(m_suiteDesMots).subspan(ligne.premierMot, ligne.nbMots);
    }
    // Occurrences of significant and of ignored words.
    int Get_MOTCLESIGNIFICATIF() const;
    int Get_MOTCLESIGNORE() const;

private:
    friend class BalayagePage;

    QString m_titre, m_description, m_base, m_canonique, m_refresh;
    QStringList m_h1, m_cadres;
    bool m_noindex = false, m_nofollow = false;
    std::vector<Tpage_Link> m_liens;
    std::vector<Tpage_Image> m_images;
    std::vector<Tpage_FullLigne> m_lignes;
    std::vector<Tpage_Mot> m_mots;
    std::vector<int> m_suiteDesMots;
};
