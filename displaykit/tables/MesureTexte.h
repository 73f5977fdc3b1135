#pragma once

#include <QColor>
#include <QFont>
#include <QFontMetrics>
#include <QHash>
#include <QString>

#include <memory>
#include <vector>

class QPainter;

// The font of a piece of a cell. Heights are those of a character in pixels.
struct StyleTexte
{
    int hauteur = 11;
    bool gras = false;
    bool italique = false;
    bool souligne = false;
    QColor couleur = Qt::black;

    // One letter each, anywhere in the text: G bold, S underlined, I italic, B blue, R red, V green, T large, A grey.
    void appliquerCodes(const QString &codes);
};

// Fonts and text widths of the cells. Columns repeat their texts, so widths are kept.
class MesureTexte
{
public:
    int largeur(const StyleTexte &style, const QString &texte);
    // The text itself, or as much of its beginning as fits with "..." behind it.
    QString tronquer(const StyleTexte &style, const QString &texte, int largeur);
    // The same for a text with markup.
    int largeurBalises(const StyleTexte &style, const QString &html);
    // On as many lines as `hauteurMax` holds, one at least, and with "..." where the rest is left out.
    void ecrireBalises(QPainter &toile, const StyleTexte &style, const QRect &place, const QString &html,
                       int hauteurMax);
    int hauteur(const StyleTexte &style) { return police(style).metriques.height(); }
    // Sets font and colour of the painter and writes the text with its top left corner at that point.
    void ecrire(QPainter &toile, const StyleTexte &style, int x, int y, const QString &texte);

private:
    struct Police
    {
        explicit Police(const QFont &police) : police(police), metriques(police) {}
        QFont police;
        QFontMetrics metriques;
        QHash<QString, int> largeurs;
    };
    Police &police(const StyleTexte &style);

    std::vector<std::unique_ptr<Police>> m_polices; // by height and style
};
