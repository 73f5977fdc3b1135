#include "controls/TexteHTML.h"

#include "pictures/TFormG.h"

#include <QPainter>
#include <QTextDocumentFragment>

#include <cmath>
#include <optional>

namespace {

// What a font tag changes; closing it brings back what stood before.
struct Police
{
    QColor couleur;
    int taille = 0; // pixels, 0: that of the label
    QString nom;
};

struct Balise
{
    QString nom; // lower case, "/b" for a closing one
    QHash<QString, QString> attributs;
};

// Reads the tag that opens at `i` and leaves `i` behind it. Attributes may stand without blanks between them,
// without quotes or without a name (<img ="idx:7" />: its value is found under an empty name).
bool lireBalise(const QString &s, qsizetype &i, Balise &balise)
{
    const qsizetype fin = s.indexOf(u'>', i);
    const QChar premier = i + 1 < s.size() ? s[i + 1] : QChar();
    if (fin < 0 || !(premier.isLetter() || premier == u'/'))
        return false;
    qsizetype j = i + 1;
    while (j < fin && (s[j].isLetterOrNumber() || (s[j] == u'/' && j == i + 1)))
        ++j;
    balise = {s.mid(i + 1, j - i - 1).toLower(), {}};
    while (j < fin) {
        if (s[j].isSpace() || s[j] == u'/') {
            ++j;
            continue;
        }
        const qsizetype debut = j;
        while (j < fin && s[j] != u'=' && !s[j].isSpace() && s[j] != u'/')
            ++j;
        const QString nom = s.mid(debut, j - debut).toLower();
        while (j < fin && s[j].isSpace())
            ++j;
        QString valeur;
        if (j < fin && s[j] == u'=') {
            ++j;
            while (j < fin && s[j].isSpace())
                ++j;
            if (j < fin && (s[j] == u'"' || s[j] == u'\'')) {
                // The value may hold a ">" of its own.
                const qsizetype fermeture = s.indexOf(s[j], j + 1);
                if (fermeture < 0)
                    return false;
                valeur = s.mid(j + 1, fermeture - j - 1);
                j = fermeture + 1;
                if (j > fin) {
                    const qsizetype reste = s.indexOf(u'>', j);
                    i = reste < 0 ? s.size() : reste + 1;
                    balise.attributs.insert(nom, valeur);
                    return true;
                }
            } else {
                const qsizetype d = j;
                while (j < fin && !s[j].isSpace())
                    ++j;
                valeur = s.mid(d, j - d);
            }
        }
        balise.attributs.insert(nom, valeur);
    }
    i = fin + 1;
    return true;
}

QString lireEntite(const QString &s, qsizetype &i)
{
    const qsizetype fin = s.indexOf(u';', i);
    if (fin > i + 1 && fin - i <= 10) {
        const QString entite = s.mid(i, fin - i + 1);
        const QString nom = entite.mid(1, entite.size() - 2);
        QString valeur;
        if (nom == u"nbsp" || nom == u"#160")
            valeur = QChar(QChar::Nbsp);
        else if (nom == u"apos")
            valeur = u'\'';
        else if (!nom.contains(u' ') && !nom.contains(u'&') && !nom.contains(u'<'))
            valeur = QTextDocumentFragment::fromHtml(entite).toPlainText();
        if (!valeur.isEmpty() && valeur != entite) {
            i = fin + 1;
            return valeur;
        }
    }
    ++i;
    return QStringLiteral("&");
}

} // namespace

void TexteHTML::definir(const QString &html, const QFont &police, const QColor &couleur, const QColor &couleurLien)
{
    m_paragraphes.clear();
    m_police = police;
    m_couleur = couleur;
    m_largeur = -1;

    int gras = 0, italique = 0, souligne = 0;
    std::vector<Police> polices{{}};
    QString cible;
    QTextCharFormat format;
    const auto changer = [&] {
        const Police &p = polices.back();
        QFont f = police;
        if (gras)
            f.setBold(true);
        if (italique)
            f.setItalic(true);
        if (souligne || !cible.isEmpty())
            f.setUnderline(true);
        if (p.taille)
            f.setPixelSize(p.taille);
        if (!p.nom.isEmpty())
            f.setFamilies({p.nom});
        format = QTextCharFormat();
        format.setFont(f);
        if (p.couleur.isValid())
            format.setForeground(p.couleur);
        else if (!cible.isEmpty())
            format.setForeground(couleurLien);
    };

    Paragraphe courant;
    const auto finir = [&](bool meme_vide) {
        if (courant.texte.isEmpty() && !meme_vide)
            return;
        const Qt::Alignment alignement = courant.alignement;
        if (courant.texte.isEmpty())
            courant.formats.append({0, 0, format});
        m_paragraphes.push_back(std::move(courant));
        courant = Paragraphe();
        courant.alignement = alignement;
    };
    const auto ajouter = [&](const QString &texte) {
        const int debut = int(courant.texte.size()), longueur = int(texte.size());
        courant.texte += texte;
        courant.formats.append({debut, longueur, format});
        if (!cible.isEmpty())
            courant.portions.push_back({debut, longueur, cible, {}});
    };
    const auto ajouterImage = [&](const QImage &image) {
        if (image.isNull())
            return;
        // A letter that isn't seen keeps the picture's room in the line.
        const int debut = int(courant.texte.size());
        courant.texte += u'x';
        QFont f = police;
        f.setLetterSpacing(QFont::AbsoluteSpacing,
                           tailleImage(image).width() - QFontMetricsF(police).horizontalAdvance(u'x'));
        QTextCharFormat place;
        place.setFont(f);
        place.setForeground(Qt::transparent);
        courant.formats.append({debut, 1, place});
        courant.portions.push_back({debut, 1, cible, image});
    };

    changer();
    QString morceau;
    const auto vider = [&] {
        if (!morceau.isEmpty())
            ajouter(morceau);
        morceau.clear();
    };
    qsizetype i = 0;
    while (i < html.size()) {
        const QChar c = html[i];
        if (c == u'\r' || c == u'\n') {
            vider();
            finir(true);
            const QChar suivant = i + 1 < html.size() ? html[i + 1] : QChar();
            i += (suivant == u'\r' || suivant == u'\n') && suivant != c ? 2 : 1;
            continue;
        }
        if (c == u'&') {
            morceau += lireEntite(html, i);
            continue;
        }
        Balise balise;
        if (c != u'<' || !lireBalise(html, i, balise)) {
            morceau += c;
            ++i;
            continue;
        }
        vider();
        const QString &nom = balise.nom;
        if (nom == u"br") {
            finir(true);
        } else if (nom == u"p") {
            finir(false);
            const QString place = balise.attributs.value(QStringLiteral("align")).toLower();
            courant.alignement = place == u"center"  ? Qt::AlignHCenter
                                 : place == u"right" ? Qt::AlignRight
                                                     : Qt::AlignLeft;
        } else if (nom == u"/p") {
            finir(false);
            courant.alignement = Qt::AlignLeft;
        } else if (nom == u"b") {
            ++gras;
        } else if (nom == u"/b") {
            gras = qMax(0, gras - 1);
        } else if (nom == u"i") {
            ++italique;
        } else if (nom == u"/i") {
            italique = qMax(0, italique - 1);
        } else if (nom == u"u") {
            ++souligne;
        } else if (nom == u"/u") {
            souligne = qMax(0, souligne - 1);
        } else if (nom == u"font") {
            Police p = polices.back();
            const QColor couleur(balise.attributs.value(QStringLiteral("color")));
            if (couleur.isValid())
                p.couleur = couleur;
            // Points, at the 96 dots an inch that all sizes of the suite are made for.
            if (const int points = balise.attributs.value(QStringLiteral("size")).toInt(); points > 0)
                p.taille = int(std::nearbyint(qMin(points, 200) * 96 / 72.0));
            for (const char *attribut : {"name", "face"})
                if (const QString police = balise.attributs.value(QLatin1String(attribut)); !police.isEmpty())
                    p.nom = police;
            polices.push_back(p);
        } else if (nom == u"/font") {
            if (polices.size() > 1)
                polices.pop_back();
        } else if (nom == u"a") {
            cible = balise.attributs.value(QStringLiteral("href"));
        } else if (nom == u"/a") {
            cible.clear();
        } else if (nom == u"img") {
            QString source = balise.attributs.value(QStringLiteral("src"));
            if (source.isEmpty())
                source = balise.attributs.value(QString());
            ajouterImage(FormG().getImageNommee(source));
        }
        changer();
    }
    vider();
    finir(false);
    while (!m_paragraphes.empty() && m_paragraphes.back().texte.isEmpty())
        m_paragraphes.pop_back();

    for (Paragraphe &p : m_paragraphes)
        preparerLignes(p);
    m_naturelle = -1;
}

void TexteHTML::preparerLignes(Paragraphe &p) const
{
    p.lignes = std::make_unique<QTextLayout>(p.texte, m_police);
    p.lignes->setFormats(p.formats);
    p.lignes->setCacheEnabled(true);
    QTextOption option;
    option.setWrapMode(QTextOption::WrapAtWordBoundaryOrAnywhere);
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
        const double limite = ligne.cursorToX(debut) + largeur - QFontMetricsF(m_police).horizontalAdvance(points) - 1;
        while (fin < p.texte.size() && ligne.cursorToX(p.lignes->nextCursorPosition(fin)) <= limite)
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
