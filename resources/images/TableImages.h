#pragma once

#include "resources/images/Dessin.h"

#include <QList>
#include <QMap>

// Reads the tables and says which pictures there are and how each is drawn. The first fault stops with file and line.
class TableImages
{
public:
    struct Image
    {
        QString nom;
        QSize feuille; // a piece of a skin is cut from the whole shape, so its seams fit
        QRect morceau;
        QString couches;
        QString origine; // "file:line"
    };

    void lire(const QString &fichier);
    const QList<Image> &getImages() const { return images; }
    ImageDessinee dessiner(const Image &image) const;

private:
    void lireLigne(const QString &ligne);
    void ajouterFamille(const QString &noms, QSize taille, const QString &couches);
    void ajouter(const QString &nom, QSize feuille, QRect morceau, const QString &couches);

    Dessin dessin;
    QList<Image> images;
    QMap<QString, QString> origines;
    QString ou;
    QString formeOuverte;
};
