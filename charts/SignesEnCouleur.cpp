#include "charts/SignesEnCouleur.h"

#include <QGlyphRun>
#include <QPaintEngine>
#include <QPainter>
#include <QRawFont>
#include <QTextLayout>

#include <algorithm>

static constexpr int FINESSE = 2; // pixels of a picture for one of the page

// Most texts have none: letters end before the arrows.
static bool aRegarder(const QPainter &peintre, QStringView texte)
{
    return peintre.paintEngine()->type() == QPaintEngine::Pdf &&
           std::ranges::any_of(texte, [](QChar signe) { return signe >= QChar(0x2190); });
}

static QImage dessiner(QRawFont police, quint32 signe, const QSizeF &taille)
{
    QImage image((taille * FINESSE).toSize(), QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    police.setPixelSize(police.pixelSize() * FINESSE);
    QGlyphRun seul;
    seul.setRawFont(police);
    seul.setGlyphIndexes({signe});
    seul.setPositions({QPointF(0, police.ascent())});
    QPainter(&image).drawGlyphRun({}, seul);
    return image;
}

// The tables are large: one look for a font.
bool SignesEnCouleur::sansContour(const QRawFont &police)
{
    // Letters that no font has come in one without tables, which can't even tell its name.
    if (police.fontTable("head").isEmpty())
        return false;
    const auto [lue, nouvelle] = m_sansContour.try_emplace(police.familyName());
    if (nouvelle)
        lue->second = !police.fontTable("CBDT").isEmpty() || !police.fontTable("sbix").isEmpty();
    return lue->second;
}

void SignesEnCouleur::peindre(QPainter &peintre, QStringView texte, const QTextLine &ligne, const QPointF &place)
{
    if (!aRegarder(peintre, texte))
        return;
    for (const QGlyphRun &signes : ligne.glyphRuns()) {
        const QRawFont police = signes.rawFont();
        if (!sansContour(police))
            continue;
        const QList<quint32> numeros = signes.glyphIndexes();
        const QList<QPointF> places = signes.positions(), avances = police.advancesForGlyphIndexes(numeros);
        for (int i = 0; i < numeros.size(); ++i) {
            const QSizeF taille(avances[i].x(), police.ascent() + police.descent());
            QImage &image = m_images[{police.familyName(), police.pixelSize(), numeros[i]}];
            if (image.isNull())
                image = dessiner(police, numeros[i], taille);
            peintre.drawImage(QRectF(place + places[i] - QPointF(0, police.ascent()), taille), image);
        }
    }
}

void SignesEnCouleur::peindre(QPainter &peintre, const QString &texte, const QRectF &rect)
{
    if (!aRegarder(peintre, texte))
        return;
    QTextLayout forme(texte, peintre.font());
    forme.beginLayout();
    const QTextLine ligne = forme.createLine();
    forme.endLayout();
    peindre(peintre, texte, ligne, {rect.left(), rect.center().y() - ligne.height() / 2});
}
