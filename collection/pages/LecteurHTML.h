#pragma once

#include <QStringView>

#include <optional>
#include <vector>

// Cuts a page into texts and tags, as the HTML standard's tokenizer does. Comments are passed over, and so is what a
// <template> holds for scripts: no reader sees it.
// All that it gives are views of the page, entities undecoded.
class LecteurHTML
{
public:
    enum class Jeton {
        Texte,
        Ouvrante,
        Fermante,
        Declaration, // <!DOCTYPE …>, <?xml …> and their like
        Fin,
        Coupe // the page ends inside a tag or a comment
    };

    explicit LecteurHTML(QStringView page) : m_lu(page.utf16()), m_fin(m_lu + page.size()) {}

    Jeton suivant();

    QStringView texte() const { return m_texte; }

    // A name of a tag as a number that a switch can take. Of a longer name, the first letters count
    // and the number equals that of no shorter one.
    static constexpr quint64 code(std::u16string_view nom)
    {
        quint64 resultat = nom.size() > 9 ? quint64(1) << 63 : 0;
        for (size_t i = 0; i < nom.size() && i < 9; ++i) {
            const char16_t c = nom[i];
            resultat |= quint64(c >= u'A' && c <= u'Z' ? c | 0x20 : c < 0x7F ? c : 0x7F) << 7 * i;
        }
        return resultat;
    }

    // Of the tag just read.
    quint64 nom() const { return m_nom; }
    bool nomCommencePar(std::u16string_view debut) const
    {
        return (m_nom & ((quint64(1) << 7 * debut.size()) - 1)) == code(debut);
    }
    // The first attribute of that name, which is given in small letters.
    std::optional<QStringView> attribut(QLatin1String nom) const;
    bool attributVaut(QLatin1String nom, QLatin1String valeur) const;
    // Of a script, style, textarea, iframe or title: what it holds. The next token is its closing tag.
    QStringView contenuBrut() const { return m_brut; }
    bool dansUnDessin() const { return m_dessins > 0; }

private:
    struct Attribut
    {
        QStringView nom, valeur;
    };

    Jeton lireJeton();
    Jeton passerModele();
    bool commenceUneBalise(const char16_t *position) const;
    bool passerCommentaire();
    bool passerDeclaration();
    Jeton lireBalise(Jeton genre);
    bool lireAttributs();
    void lireContenuBrut(QStringView nom);

    const char16_t *m_lu;
    const char16_t *const m_fin;
    QStringView m_texte, m_brut;
    quint64 m_nom = 0;
    std::vector<Attribut> m_attributs;
    bool m_autoFermante = false;
    int m_dessins = 0; // open <svg>
};
