#include "controls/TexteHTML.h"

#include "pictures/TFormG.h"
#include "runtime/arrondis.h"
#include "runtime/text/EntitesHTML.h"

#include <QPainter>

#include <cmath>
#include <optional>

// Reads a text into its paragraphs.
class TexteHTML::Lecteur
{
public:
    Lecteur(const QFont &police, const QColor &couleurLien) : m_police(police), m_couleurLien(couleurLien) {}
    std::vector<Paragraphe> lire(const QString &html);

private:
    // What a font tag changes; closing it brings back what stood before.
    struct Police
    {
        QColor couleur;
        int taille = 0; // pixels, 0: that of the label
        QString nom;
    };
    void suivre(const QString &nom, const QString &balise);
    void ouvrirPolice(const QString &balise);
    QTextCharFormat format() const;
    void ajouterTexte();
    void ajouterImage(const QImage &image);
    void finirParagraphe(bool memeVide);

    const QFont m_police;
    const QColor m_couleurLien;
    std::vector<Paragraphe> m_paragraphes;
    Paragraphe m_courant;
    QString m_texte; // read, and not yet in its paragraph
    QString m_cible;
    QHash<QString, int> m_ouvertes; // tags b, i and u
    std::vector<Police> m_polices{{}};
};

// The tag that opens at `debut`, with its ">"; none for a "<" of the text. A quoted value may hold a ">" of its own.
static QString lireBalise(const QString &html, qsizetype debut)
{
    if (const QChar premier = html.size() > debut + 1 ? html[debut + 1] : QChar();
        !premier.isLetter() && premier != u'/')
        return {};
    for (qsizetype i = debut; i < html.size(); ++i) {
        if (html[i] == u'>')
            return html.mid(debut, i + 1 - debut);
        if ((html[i] == u'"' || html[i] == u'\'') && (i = html.indexOf(html[i], i + 1)) < 0)
            break;
    }
    return {};
}

// Reads the entity that begins at `i`, else the "&" alone, and leaves `i` behind it.
static QString lireEntite(const QString &html, qsizetype &i)
{
    const qsizetype debut = i++;
    qsizetype fin = i;
    while (fin < html.size() && (html[fin].isLetterOrNumber() || html[fin] == u'#'))
        ++fin;
    const QString entite = html.mid(debut, fin + 1 - debut);
    const QString valeur = entite == u"&nbsp;" ? QString(QChar::Nbsp) : DecoderEntitesHTML(entite);
    if (!entite.endsWith(u';') || valeur == entite)
        return QStringLiteral("&");
    i = fin + 1;
    return valeur;
}

std::vector<TexteHTML::Paragraphe> TexteHTML::Lecteur::lire(const QString &html)
{
    for (qsizetype i = 0; i < html.size();) {
        const QChar c = html[i];
        if (c == u'\r' || c == u'\n') {
            finirParagraphe(true);
            const QChar suivant = ++i < html.size() ? html[i] : QChar();
            i += (suivant == u'\r' || suivant == u'\n') && suivant != c;
        } else if (c == u'&') {
            m_texte += lireEntite(html, i);
        } else if (const QString balise = c == u'<' ? lireBalise(html, i) : QString(); !balise.isEmpty()) {
            ajouterTexte();
            qsizetype fin = 2;
            while (balise[fin].isLetterOrNumber())
                ++fin;
            suivre(balise.mid(1, fin - 1).toLower(), balise);
            i += balise.size();
        } else {
            m_texte += c;
            ++i;
        }
    }
    finirParagraphe(false);
    while (!m_paragraphes.empty() && m_paragraphes.back().texte.isEmpty())
        m_paragraphes.pop_back();
    return std::move(m_paragraphes);
}

void TexteHTML::Lecteur::suivre(const QString &nom, const QString &balise)
{
    const bool ferme = nom.startsWith(u'/');
    if (const QString element = nom.mid(ferme); element == u"b" || element == u"i" || element == u"u") {
        m_ouvertes[element] = std::max(0, m_ouvertes.value(element) + (ferme ? -1 : 1));
    } else if (nom == u"br") {
        finirParagraphe(true);
    } else if (element == u"p") {
        finirParagraphe(false);
        const QString place = ValeurAttribut("align", balise).toLower();
        m_courant.alignement = place == u"center"  ? Qt::AlignHCenter
                               : place == u"right" ? Qt::AlignRight
                                                   : Qt::AlignLeft;
    } else if (nom == u"font") {
        ouvrirPolice(balise);
    } else if (nom == u"/font") {
        if (m_polices.size() > 1)
            m_polices.pop_back();
    } else if (element == u"a") {
        m_cible = ValeurAttribut("href", balise);
    } else if (nom == u"img") {
        const QString source = ValeurAttribut("src", balise);
        // It may stand without a name: <img ="idx:7" />
        ajouterImage(FormG().getImageNommee(source.isEmpty() ? ValeurAttribut({}, balise) : source));
    }
}

void TexteHTML::Lecteur::ouvrirPolice(const QString &balise)
{
    Police police = m_polices.back();
    if (const QColor couleur(ValeurAttribut("color", balise)); couleur.isValid())
        police.couleur = couleur;
    // Points, at the 96 dots an inch that all sizes of the suite are made for.
    if (const int points = ValeurAttribut("size", balise).toInt(); points > 0)
        police.taille = arrondirEntier(qMin(points, 200) * 96 / 72.0);
    for (const char *attribut : {"name", "face"})
        if (const QString nom = ValeurAttribut(attribut, balise); !nom.isEmpty())
            police.nom = nom;
    m_polices.push_back(police);
}

QTextCharFormat TexteHTML::Lecteur::format() const
{
    const Police &police = m_polices.back();
    QFont f = m_police;
    if (m_ouvertes.value("b"))
        f.setBold(true);
    if (m_ouvertes.value("i"))
        f.setItalic(true);
    if (m_ouvertes.value("u") || !m_cible.isEmpty())
        f.setUnderline(true);
    if (police.taille)
        f.setPixelSize(police.taille);
    if (!police.nom.isEmpty())
        f.setFamilies({police.nom});
    QTextCharFormat format;
    format.setFont(f);
    if (police.couleur.isValid())
        format.setForeground(police.couleur);
    else if (!m_cible.isEmpty())
        format.setForeground(m_couleurLien);
    return format;
}

void TexteHTML::Lecteur::ajouterTexte()
{
    const int debut = int(m_courant.texte.size()), longueur = int(m_texte.size());
    if (longueur == 0)
        return;
    m_courant.texte += std::exchange(m_texte, {});
    m_courant.formats.append({debut, longueur, format()});
    if (!m_cible.isEmpty())
        m_courant.portions.push_back({debut, longueur, m_cible, {}});
}

// A letter that isn't seen keeps the picture's room in the line.
void TexteHTML::Lecteur::ajouterImage(const QImage &image)
{
    if (image.isNull())
        return;
    const int debut = int(m_courant.texte.size());
    m_courant.texte += u'x';
    QFont f = m_police;
    f.setLetterSpacing(QFont::AbsoluteSpacing,
                       tailleImage(image).width() - QFontMetricsF(m_police).horizontalAdvance(u'x'));
    QTextCharFormat place;
    place.setFont(f);
    place.setForeground(Qt::transparent);
    m_courant.formats.append({debut, 1, place});
    m_courant.portions.push_back({debut, 1, m_cible, image});
}

void TexteHTML::Lecteur::finirParagraphe(bool memeVide)
{
    ajouterTexte();
    if (m_courant.texte.isEmpty() && !memeVide)
        return;
    if (m_courant.texte.isEmpty())
        m_courant.formats.append({0, 0, format()});
    const Qt::Alignment alignement = m_courant.alignement;
    m_paragraphes.push_back(std::exchange(m_courant, {}));
    m_courant.alignement = alignement;
}

void TexteHTML::definir(const QString &html, const QFont &police, const QColor &couleur, const QColor &couleurLien)
{
    m_police = police;
    m_couleur = couleur;
    m_largeur = m_naturelle = -1;
    m_paragraphes = Lecteur(police, couleurLien).lire(html);
    for (Paragraphe &p : m_paragraphes)
        preparerLignes(p);
}

void TexteHTML::preparerLignes(Paragraphe &p) const
{
    p.lignes = std::make_unique<QTextLayout>(p.texte, m_police);
    p.lignes->setFormats(p.formats);
    p.lignes->setCacheEnabled(true);
    QTextOption option;
    option.setWrapMode(QTextOption::WrapAtWordBoundaryOrAnywhere);
    option.setTextDirection(Qt::LeftToRight); // also of a sentence that begins with a name from right to left
    p.lignes->setTextOption(option);
}

void TexteHTML::abreger(const QSize &place)
{
    disposer(place.width());
    std::optional<std::pair<size_t, int>> derniere; // the last line that fits: its paragraph and its first letter
    for (size_t i = 0; i < m_paragraphes.size(); ++i) {
        const Paragraphe &p = m_paragraphes[i];
        for (int n = 0; n < p.lignes->lineCount(); ++n) {
            const QTextLine ligne = p.lignes->lineAt(n);
            if (derniere && p.haut + ligne.y() + ligne.ascent() + ligne.descent() > place.height())
                return couperLigne(derniere->first, derniere->second, place.width());
            derniere = {i, ligne.textStart()};
        }
    }
}

// The text ends with the line that starts at `debut`: as many letters as leave room for the dots.
void TexteHTML::couperLigne(size_t paragraphe, int debut, int largeur)
{
    const QString points = QStringLiteral("...");
    m_paragraphes.resize(paragraphe + 1);
    disposer(QWIDGETSIZE_MAX);
    Paragraphe &p = m_paragraphes.back();
    int fin = debut;
    if (const QTextLine ligne = p.lignes->lineForTextPosition(debut); ligne.isValid()) {
        // A pixel is spared for kerning, which the cut may undo.
        const double limite = largeur - QFontMetricsF(m_police).horizontalAdvance(points) - 1;
        const auto tient = [&](int position) { // also from right to left
            return std::abs(ligne.cursorToX(position) - ligne.cursorToX(debut)) <= limite;
        };
        while (fin < p.texte.size() && tient(p.lignes->nextCursorPosition(fin)))
            fin = p.lignes->nextCursorPosition(fin);
    }
    p.texte = p.texte.left(fin) + points;
    for (QTextLayout::FormatRange &format : p.formats)
        format.length = std::clamp(fin - format.start, 0, format.length);
    std::erase_if(p.portions, [fin](const Portion &portion) { return portion.debut >= fin; });
    preparerLignes(p);
    m_largeur = m_naturelle = -1;
}

void TexteHTML::setInterligne(int pixels)
{
    m_interligne = pixels;
    m_largeur = -1;
}

void TexteHTML::disposer(int largeur)
{
    if (largeur == m_largeur)
        return;
    m_largeur = largeur;
    double y = 0, naturelle = 0;
    for (Paragraphe &p : m_paragraphes) {
        p.haut = int(y);
        double bas = 0;
        p.lignes->beginLayout();
        for (QTextLine ligne = p.lignes->createLine(); ligne.isValid(); ligne = p.lignes->createLine()) {
            ligne.setLineWidth(qMax(1, largeur));
            const double texte = ligne.ascent() + ligne.descent();
            double haut = texte;
            for (const Portion &portion : p.portions)
                if (!portion.image.isNull() && portion.debut >= ligne.textStart() &&
                    portion.debut < ligne.textStart() + ligne.textLength())
                    haut = qMax(haut, double(tailleImage(portion.image).height()));
            const double libre = largeur - ligne.naturalTextWidth();
            const double x = p.alignement == Qt::AlignHCenter ? libre / 2 : p.alignement == Qt::AlignRight ? libre : 0;
            ligne.setPosition({std::floor(qMax(0.0, x)), bas + std::floor((haut - texte) / 2)});
            bas += std::ceil(haut) + m_interligne;
            naturelle = qMax(naturelle, ligne.naturalTextWidth());
        }
        p.lignes->endLayout();
        y += bas;
    }
    m_hauteur = int(std::ceil(y)) - (m_paragraphes.empty() ? 0 : m_interligne);
    if (largeur >= QWIDGETSIZE_MAX)
        m_naturelle = int(std::ceil(naturelle));
}

int TexteHTML::hauteur(int largeur)
{
    disposer(largeur);
    return m_hauteur;
}

int TexteHTML::largeurNaturelle()
{
    if (m_naturelle < 0) {
        const int largeur = m_largeur;
        disposer(QWIDGETSIZE_MAX);
        if (largeur >= 0)
            disposer(largeur);
    }
    return m_naturelle;
}

void TexteHTML::dessiner(QPainter &toile, const QPoint &origine, int largeur)
{
    disposer(largeur);
    toile.setPen(m_couleur);
    for (const Paragraphe &p : m_paragraphes) {
        const QPoint coin = origine + QPoint(0, p.haut);
        p.lignes->draw(&toile, coin);
        for (const Portion &portion : p.portions) {
            if (portion.image.isNull())
                continue;
            const QTextLine ligne = p.lignes->lineForTextPosition(portion.debut);
            const int x = int(ligne.cursorToX(portion.debut));
            const int y = int(ligne.y() + (ligne.ascent() + ligne.descent() - tailleImage(portion.image).height()) / 2);
            toile.drawImage(coin + QPoint(x, y), portion.image);
        }
    }
}

QString TexteHTML::lien(const QPoint &point) const
{
    for (const Paragraphe &p : m_paragraphes) {
        if (p.portions.empty())
            continue;
        for (int i = 0; i < p.lignes->lineCount(); ++i) {
            const QTextLine ligne = p.lignes->lineAt(i);
            const double y = point.y() - p.haut - ligne.y();
            if (y < 0 || y >= ligne.height() || point.x() < ligne.x() ||
                point.x() >= ligne.x() + ligne.naturalTextWidth())
                continue;
            const int place = ligne.xToCursor(point.x(), QTextLine::CursorOnCharacter);
            for (const Portion &portion : p.portions)
                if (place >= portion.debut && place < portion.debut + portion.longueur)
                    return portion.cible;
        }
    }
    return {};
}

QList<TexteHTML::Lien> TexteHTML::liens() const
{
    QList<Lien> trouves;
    for (const Paragraphe &p : m_paragraphes) {
        int suite = -1; // a link goes on behind a change of its letters
        for (const Portion &portion : p.portions) {
            if (portion.cible.isEmpty())
                continue;
            if (suite != portion.debut || trouves.last().cible != portion.cible)
                trouves.append({portion.cible, {}});
            suite = portion.debut + portion.longueur;
            for (int i = 0; i < p.lignes->lineCount(); ++i) {
                const QTextLine ligne = p.lignes->lineAt(i);
                const int debut = qMax(portion.debut, ligne.textStart());
                const int fin = qMin(suite, ligne.textStart() + ligne.textLength());
                if (debut >= fin)
                    continue;
                const auto [gauche, droite] = std::minmax({ligne.cursorToX(debut), ligne.cursorToX(fin)});
                const QRect place(int(gauche), p.haut + int(ligne.y()), int(std::ceil(droite)) - int(gauche),
                                  int(std::ceil(ligne.height())));
                QList<QRect> &places = trouves.last().places;
                if (!places.isEmpty() && places.last().top() == place.top())
                    places.last() |= place;
                else
                    places.append(place);
            }
        }
    }
    return trouves;
}

QString TexteHTML::texteSimple() const
{
    QStringList lignes;
    for (const Paragraphe &p : m_paragraphes) {
        QString texte = p.texte;
        for (auto portion = p.portions.rbegin(); portion != p.portions.rend(); ++portion)
            if (!portion->image.isNull())
                texte.remove(portion->debut, 1);
        lignes += texte;
    }
    return lignes.join(u'\n');
}
