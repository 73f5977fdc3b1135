#pragma once

#include "displaykit/tables/Grille.h"

// Says what the short headers of a table stand for, and lights the row of the column under the mouse.
class LegendeColonnes : public Grille
{
public:
    struct Entree
    {
        QString court, nom;
    };

    LegendeColonnes();

    void remplir(const QList<Entree> &entrees);
    void surligner(int entree);

private:
    void dessiner(QPainter &toile, const QRect &zone, int entree) const;

    QList<Entree> m_entrees;
    int m_surlignee = -1;
};
