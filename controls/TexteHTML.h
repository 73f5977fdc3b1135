#pragma once

#include "charts/couleurs.h"

#include <QColor>
#include <QFont>
#include <QImage>
#include <QTextLayout>

#include <functional>
#include <memory>
#include <vector>

class QPainter;

// A text in the small HTML that the suite's texts use: b, i, u, br, p (align), font (color, size, name), a, img and
// entities. It is laid out for a width and painted on any canvas. Other tags are passed over, tags that are never
// closed hold to the end, and pictures come from the suite's own store only.
class TexteHTML
{
public:
    void definir(const QString &html, const QFont &police, const QColor &couleur = Qt::black,
                 const QColor &couleurLien = Couleur::Lien);
    void setInterligne(int pixels);

    // Both lay the text out again only for another width.
    int hauteur(int largeur);
    void dessiner(QPainter &toile, const QPoint &origine, int largeur);

    // Keeps the lines that fit there, one at least; the last then ends in dots.
    void abreger(const QSize &place);

    // The width without any line broken.
    int largeurNaturelle();
    // The target of the link at that point of the text, empty elsewhere.
    QString lien(const QPoint &point) const;
    struct Lien
    {
        QString cible;
        QList<QRect> places; // one a line
    };
    // In reading order, for the width that the text was last laid out for.
    QList<Lien> liens() const;
    QString texteSimple() const;

private:
    class Lecteur;
    struct Portion
    {
        int debut, longueur;
        QString cible;
        QImage image;
    };
    struct Paragraphe
    {
        QString texte;
        QList<QTextLayout::FormatRange> formats;
        std::vector<Portion> portions; // links and pictures
        Qt::Alignment alignement = Qt::AlignLeft;
        std::unique_ptr<QTextLayout> lignes;
        int haut = 0;
    };
    void preparerLignes(Paragraphe &paragraphe) const;
    void disposer(int largeur);
    void couperLigne(size_t paragraphe, int debut, int largeur);

    std::vector<Paragraphe> m_paragraphes;
    QFont m_police;
    QColor m_couleur;
    int m_interligne = 0;
    int m_largeur = -1;
    int m_hauteur = 0;
    int m_naturelle = 0;
};
