#pragma once

#include "charts/TGraphique.h"

// One axis of a laid out chart: what it measures, where its values lie, and its labels.
class EchelleGraphique
{
public:
    struct Etiquette
    {
        double valeur;
        QString texte;
    };

    // The range of the visible series that use the axis, or the one that is fixed.
    void mesurer(const TGraphique &graphique, TCote cote);
    // The pixels of both ends.
    void poser(double debut, double fin);
    // Labels for that room; none covers another.
    void graduer(const TGraphique &graphique, TCote cote, const QSizeF &tailleGraphique);

    double bas() const { return m_bas; }
    double haut() const { return m_haut; }
    double debut() const { return m_debut; }
    double fin() const { return m_fin; }
    double pixel(double valeur) const;
    const QList<Etiquette> &etiquettes() const { return m_etiquettes; }
    double inclinaison() const { return m_inclinaison; } // of the labels, in degrees
    // How much further right the axis should begin for slanted names to stand whole; 0 or less where they do.
    double manqueAGauche() const { return m_manqueAGauche; }
    // The room that a label takes, with its slant.
    QSizeF encombrement(const Etiquette &etiquette) const;

private:
    double longueur() const;
    void graduerNombres(const TAxe &axe, bool couche);
    void graduerDates(const TAxe &axe);
    void graduerLog(const TAxe &axe);
    bool graduerLibelles(const TGraphique &graphique, TCote cote);
    bool incliner(double hauteurGraphique);
    void couper(bool couche, double largeurGraphique);
    void eclaircir(bool couche);

    bool m_utile = false; // there is something to measure
    double m_bas = 0, m_haut = 1;
    bool m_logarithmique = false;
    double m_debut = 0, m_fin = 1;
    QList<Etiquette> m_etiquettes;
    double m_inclinaison = 0, m_manqueAGauche = 0;
};
