#pragma once

#include <QImage>

#include <map>

class QPainter;
class QRawFont;
class QTextLine;

// QPdfWriter embeds the outlines of letters, and coloured ones such as "🚲" have none: it leaves their place empty. Here
// they come as pictures, once the text itself is painted. Other devices need no help.
class SignesEnCouleur
{
public:
    // Of a text that was drawn as this line at that place.
    void peindre(QPainter &peintre, QStringView texte, const QTextLine &ligne, const QPointF &place);
    // Of a text in the painter's font, at the left of the rectangle and in the middle of its height.
    void peindre(QPainter &peintre, const QString &texte, const QRectF &rect);

private:
    bool sansContour(const QRawFont &police);

    std::map<QString, bool> m_sansContour; // by font
    // By font, size and number. Equal signs share one picture, in the file too.
    std::map<std::tuple<QString, double, quint32>, QImage> m_images;
};
