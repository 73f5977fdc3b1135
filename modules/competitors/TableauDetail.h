#pragma once

#include "results/leaders/meilleuresPages.h"

#include <QObject>

struct Cellule;
class EcranVues;
class Grille;
class TGestionnaireTableau;
class TUnPanelContenu;

// The detailed analysis: the ticked sites, each a node over its best pages.
class TableauDetail : public QObject
{
public:
    // Adds its view to `contenu`.
    TableauDetail(EcranVues &ecran, TUnPanelContenu &contenu);

    void remplir(const QList<TAnacGroupe> &sites);

private:
    enum Colonne { Noeud, Rang, Score, Page, Bouton, NombreColonnes };

    Cellule decrire(int colonne, int ligne) const;

    Grille *advAnacP;
    TGestionnaireTableau *m_tableau;
    QHash<int, QString> m_adresses; // of the pages, by row
};
