#pragma once

#include "results/leaders/TgestionEvoLeaders.h"

#include <QObject>

struct Cellule;
class EcranVues;
class Grille;
class TGestionnaireTableau;
class TUnPanelContenu;

// The ranking as a table, under headings that stay in view.
class TableauLeaders : public QObject
{
    Q_OBJECT
public:
    // Adds its view to `contenu`.
    TableauLeaders(EcranVues &ecran, TUnPanelContenu &contenu);

    void remplir(const TgestionEvoLeaders &evolution, int n, const SitesCoches &coches);

signals:
    void coche(int id, const QString &nom, bool etat);
    void regroupementDemande(int idGroupe); // -1: none in particular

private:
    enum Colonne { Coche, Rang, EvolutionRang, Indice, EvolutionIndice, Site, Niveau, NombreColonnes };

    void ecrireTitre(int ligne, const QString &titre);
    Cellule decrire(int colonne, int ligne) const;
    QString texteCopie(int colonne, int ligne) const;
    void cliquer(int colonne, int ligne);

    Grille *adv_evoLead;
    TGestionnaireTableau *m_tableau;
    QHash<int, TEvoLeader> m_leaders; // by row
    int m_n = 0;
};
