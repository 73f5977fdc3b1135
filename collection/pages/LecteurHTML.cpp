#include "collection/pages/LecteurHTML.h"

#include <algorithm>

static bool estBlanc(char16_t c)
{
    return c <= u' ' && (c == u' ' || c == u'\n' || c == u'\t' || c == u'\r' || c == u'\f');
}

static bool estLettre(char16_t c)
{
    return (c | 0x20) >= u'a' && (c | 0x20) <= u'z';
}

static bool finitUnNom(char16_t c)
{
    return estBlanc(c) || c == u'/' || c == u'>';
}

// The end when there is none.
static const char16_t *chercher(const char16_t *debut, const char16_t *fin, char16_t c)
{
    const qsizetype position = QStringView(debut, fin).indexOf(QChar(c));
    return position < 0 ? fin : debut + position;
}

static bool commenceParLeNom(QStringView texte, QStringView nom)
{
    return texte.size() > nom.size() && finitUnNom(texte[nom.size()].unicode()) &&
           texte.startsWith(nom, Qt::CaseInsensitive);
}

LecteurHTML::Jeton LecteurHTML::suivant()
{
    const Jeton jeton = lireJeton();
    const bool modele =
        jeton == Jeton::Ouvrante && m_nom == code(u"template") && !attribut(QLatin1String("shadowrootmode"));
    return modele ? passerModele() : jeton;
}

// Up to the end of the outermost one.
LecteurHTML::Jeton LecteurHTML::passerModele()
{
    for (int ouverts = 1;;) {
        const Jeton jeton = lireJeton();
        if (jeton == Jeton::Fin || jeton == Jeton::Coupe)
            return jeton;
        if (m_nom != code(u"template"))
            continue;
        ouverts += (jeton == Jeton::Ouvrante) - (jeton == Jeton::Fermante);
        if (ouverts == 0)
            return jeton;
    }
}

LecteurHTML::Jeton LecteurHTML::lireJeton()
{
    while (m_lu < m_fin) {
        if (!commenceUneBalise(m_lu)) {
            const char16_t *debut = m_lu;
            do
                m_lu = chercher(m_lu + 1, m_fin, u'<');
            while (m_lu < m_fin && !commenceUneBalise(m_lu));
            m_texte = QStringView(debut, m_lu);
            return Jeton::Texte;
        }
        if (estLettre(m_lu[1]))
            return lireBalise(Jeton::Ouvrante);
        if (m_lu[1] == u'/' && m_lu + 2 < m_fin && estLettre(m_lu[2]))
            return lireBalise(Jeton::Fermante);
        if (!QStringView(m_lu, m_fin).startsWith(u"<!--"))
            return passerDeclaration() ? Jeton::Declaration : Jeton::Coupe;
        if (!passerCommentaire())
            return Jeton::Coupe;
    }
    return Jeton::Fin;
}

std::optional<QStringView> LecteurHTML::attribut(QLatin1String nom) const
{
    for (const Attribut &attribut : m_attributs)
        if (attribut.nom.size() == nom.size() && attribut.nom.compare(nom, Qt::CaseInsensitive) == 0)
            return attribut.valeur;
    return {};
}

bool LecteurHTML::attributVaut(QLatin1String nom, QLatin1String valeur) const
{
    return attribut(nom).value_or(QStringView()).trimmed().compare(valeur, Qt::CaseInsensitive) == 0;
}

bool LecteurHTML::commenceUneBalise(const char16_t *position) const
{
    if (*position != u'<' || position + 1 == m_fin)
        return false;
    const char16_t c = position[1];
    return estLettre(c) || c == u'/' || c == u'!' || c == u'?';
}

bool LecteurHTML::passerCommentaire()
{
    // The opening dashes may be the closing ones too: "<!-->" is a whole comment.
    const char16_t *const tirets = m_lu + 2;
    for (m_lu += 4; passerDeclaration();) {
        const QStringView lu(tirets, m_lu);
        if (lu.endsWith(u"-->") || lu.mid(2).endsWith(u"--!>"))
            return true;
    }
    return false;
}

bool LecteurHTML::passerDeclaration()
{
    m_lu = chercher(m_lu, m_fin, u'>');
    if (m_lu == m_fin)
        return false;
    ++m_lu;
    return true;
}

LecteurHTML::Jeton LecteurHTML::lireBalise(Jeton genre)
{
    const char16_t *debut = m_lu + (genre == Jeton::Ouvrante ? 1 : 2);
    m_lu = std::find_if(debut, m_fin, [](char16_t c) { return finitUnNom(c); });
    const QStringView nom(debut, m_lu);
    m_nom = code({debut, m_lu});
    m_brut = {};
    if (!lireAttributs())
        return Jeton::Coupe;

    switch (m_nom) {
    case code(u"svg"):
        m_dessins = genre == Jeton::Fermante ? std::max(m_dessins - 1, 0) : m_dessins + !m_autoFermante;
        break;
    case code(u"script"):
    case code(u"style"):
    case code(u"textarea"):
    case code(u"iframe"):
    case code(u"title"):
        // Only in a drawing does "/>" close a tag.
        if (genre == Jeton::Ouvrante && !(m_autoFermante && dansUnDessin()))
            lireContenuBrut(nom);
    }
    return genre;
}

// Up to the end of the tag; false when the page ends first.
bool LecteurHTML::lireAttributs()
{
    m_attributs.clear();
    m_autoFermante = false;
    const char16_t *p = m_lu;
    const auto avancerTantQue = [&](auto condition) {
        while (p < m_fin && condition(*p))
            ++p;
    };
    m_lu = m_fin;
    while (p < m_fin) {
        if (*p == u'>') {
            m_lu = p + 1;
            return true;
        }
        m_autoFermante = *p == u'/';
        const char16_t *debut = p++;
        if (finitUnNom(*debut))
            continue;
        avancerTantQue([](char16_t c) { return !finitUnNom(c) && c != u'='; });
        Attribut &attribut = m_attributs.emplace_back(Attribut{QStringView(debut, p), {}});
        avancerTantQue(estBlanc);
        if (p == m_fin || *p != u'=')
            continue;
        ++p;
        avancerTantQue(estBlanc);
        debut = p;
        if (p < m_fin && (*p == u'"' || *p == u'\'')) {
            p = chercher(p + 1, m_fin, *p);
            if (p == m_fin)
                break;
            attribut.valeur = QStringView(debut + 1, p++);
        } else {
            avancerTantQue([](char16_t c) { return !estBlanc(c) && c != u'>'; });
            attribut.valeur = QStringView(debut, p);
        }
    }
    return false;
}

void LecteurHTML::lireContenuBrut(QStringView nom)
{
    // Old scripts write others between "<!--" and "-->"; the inner "</script>" then ends only the inner one.
    enum { Simple, Echappe, ScriptInterne } etat = Simple;
    const bool script = m_nom == code(u"script");
    const char16_t *const debut = m_lu;
    const char16_t *vu = m_lu;
    for (; (m_lu = chercher(m_lu, m_fin, u'<')) < m_fin; vu = m_lu++) {
        if (etat != Simple && QStringView(vu, m_lu).contains(u"-->"))
            etat = Simple;
        const QStringView suite(m_lu + 1, m_fin);
        if (suite.startsWith(u'/') && commenceParLeNom(suite.mid(1), nom)) {
            if (etat != ScriptInterne)
                break;
            etat = Echappe;
        } else if (script && etat == Simple && suite.startsWith(u"!--")) {
            etat = Echappe;
        } else if (etat == Echappe && commenceParLeNom(suite, nom)) {
            etat = ScriptInterne;
        }
    }
    m_brut = QStringView(debut, m_lu);
}
