#pragma once

#include "displaykit/tables/ModeleGrille.h"

#include <QList>
#include <QRect>

// A cell by its own numbers; -1 and -1 for none.
struct PositionCellule
{
    int colonne = -1;
    int ligne = -1;
    bool operator==(const PositionCellule &) const = default;
};

// Where the cells of a grid lie: the widths of its columns, the heights of its rows, and their places in a view that
// shows the scrolling rows from one on. It knows no widget.
class DispositionGrille
{
public:
    explicit DispositionGrille(const ModeleGrille &modele) : m_modele(modele) {}

    struct Colonne
    {
        int colonne;
        int gauche; // without scrolling
        int largeur;
        bool fixe;
    };
    struct Ligne
    {
        int ligne;
        int haut;
        int hauteur;
        bool defile;
    };
    // What is in view: its height, the first scrolling row (its place in the list of shown rows) and the pixels
    // scrolled sideways.
    struct Vue
    {
        int hauteur;
        int rang;
        int decalage;
    };
    // The ranges of both scroll bars; a maximum equal to the minimum needs no bar.
    struct Defilement
    {
        int rangMinimal, rangMaximal, lignesParPage;
        int decalageMaximal, largeurPage;
    };

    // To be called after any change of the model.
    void invalider() { m_aJour = false; }

    int largeurColonne(int colonne) const; // 0 when hidden
    bool setLargeurColonne(int colonne, int largeur);
    int largeurTotale() const;
    int hauteurEntete = 21; // of row 0, when fixed
    int hauteurDefaut = 21;
    int rangMinimal = 0; // rows before this place are never in view
    int hauteurLigne(int ligne) const;
    void setHauteurLigne(int ligne, int hauteur); // -1: as the others
    int hauteurFixe() const;
    int hauteurPied() const;
    int hauteurTotale() const; // of all shown rows

    const std::vector<Colonne> &colonnes() const; // the shown ones
    QList<Ligne> lignes(const Vue &vue) const;
    Defilement defilement(const QSize &place, int epaisseurBarre) const;
    int nombreVisibles(const Vue &vue) const; // whole rows that scroll

    QRect rectangle(const Colonne &colonne, const Ligne &ligne, int decalage) const;
    QRect rectangle(PositionCellule cellule, const Vue &vue) const;
    PositionCellule celluleA(const QPoint &point, const Vue &vue) const;

private:
    const ModeleGrille &m_modele;
    std::vector<int> m_largeurs;
    QHash<int, int> m_hauteurs;
    mutable std::vector<Colonne> m_colonnes;
    mutable bool m_aJour = false;
};
