#pragma once

#include <QRect>
#include <QString>

#include <functional>

class QPainter;

// What a screen says about one cell of a table. The table asks for it to measure, to paint and to sort, so it must
// depend on nothing but the data. Made by one of the functions below.
struct Cellule
{
    enum Maniere : quint8 { Simple, Evolution, Lien, Libre };

    QString texte;  // shown; a table sorts by the grid's own text
    QString second; // variation of an evolution cell, second text of a link cell
    QString codes;  // style codes, and for some kinds a parameter
    std::function<void(QPainter &, const QRect &)> dessin;
    int genre = 1;   // kind of the cell, or of the evolution cell
    int reserve = 0; // least width kept for the variation; of a free cell, the width it needs
    int image1 = 0;
    int image2 = 0;
    Maniere maniere = Simple;
};

// One value, drawn as one of the 53 kinds (GenresCellule.h).
inline Cellule CustomCellDraw(const QString &texte, int genre, const QString &codes = {})
{
    Cellule c;
    c.texte = texte;
    c.codes = codes;
    c.genre = genre;
    return c;
}

// A value and its variation, drawn as one of the 10 kinds of evolution (GenresEvolution.h).
inline Cellule CustomCellDrawEvolution(const QString &texte, const QString &variation, int genre, int reserve,
                                       const QString &codes = {})
{
    Cellule c;
    c.texte = texte;
    c.second = variation;
    c.codes = codes;
    c.genre = genre;
    c.reserve = reserve;
    c.maniere = Cellule::Evolution;
    return c;
}

// A link with up to two small pictures (their numbers, 0 for none) before it and a grey text behind it.
inline Cellule CustomCellDrawURL(int image1, int image2, const QString &texte, const QString &second,
                                 const QString &codes = {})
{
    Cellule c;
    c.texte = texte;
    c.second = second;
    c.codes = codes;
    c.image1 = image1;
    c.image2 = image2;
    c.maniere = Cellule::Lien;
    return c;
}

// A cell that the screen draws itself, with the width it needs.
inline Cellule celluleDessinee(int largeur, std::function<void(QPainter &, const QRect &)> dessin)
{
    Cellule c;
    c.dessin = std::move(dessin);
    c.reserve = largeur;
    c.maniere = Cellule::Libre;
    return c;
}
