#pragma once

#include <QColor>
#include <QHash>
#include <QImage>
#include <QPainterPath>
#include <QRect>
#include <QStringList>

class QPainter;

// A picture at its size, and at twice that for dense screens.
struct ImageDessinee
{
    QImage simple, double_;
};

// Understands the drawing language of the tables (see README.md) and turns a drawing into a picture.
class Dessin
{
public:
    void definirCouleur(const QString &nom, const QString &valeur);
    void definirForme(const QString &nom, QSizeF grille);
    void ajouterCouche(const QString &forme, const QString &couche);

    // Draws on a sheet of the given size and returns the part of it.
    ImageDessinee dessiner(const QString &couches, QSize feuille, QRect morceau) const;

private:
    struct Forme
    {
        QSizeF grille;
        QStringList couches;
    };
    struct Contexte
    {
        QPainter *p;
        QSizeF taille;
        QStringList couleurs; // what $1, $2... stand for
    };

    void couche(const Contexte &c, const QString &texte) const;
    void placerForme(const Contexte &c, const Forme &forme, const QStringList &mots) const;
    QPainterPath chemin(const Contexte &c, const QStringList &mots, qsizetype debut) const;
    double nombre(const Contexte &c, const QString &mot) const;
    QColor couleur(QString mot) const;
    QBrush pinceau(const QString &mot, const QRectF &boite) const;

    QHash<QString, QString> palette;
    QHash<QString, Forme> formes;
};
