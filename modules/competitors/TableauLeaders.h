#pragma once

#include "displaykit/tables/TableauResultats.h"
#include "results/leaders/TgestionEvoLeaders.h"

class EcranVues;
class TUnPanelContenu;

// The ranking as a table, under headings that stay in view.
class TableauLeaders : public QObject
{
    Q_OBJECT
public:
    // Adds its view to `contenu`.
    TableauLeaders(EcranVues &ecran, TUnPanelContenu &contenu);

    void remplir(const TgestionEvoLeaders &evolution, int n, const SitesCoches &coches);
    void remonter() { m_tableau.grille->remonter(); }

signals:
    void coche(int id, const QString &nom, bool etat);
    void regroupementDemande(int idGroupe); // -1: none in particular

private:
    void ouvrir(const TEvoLeader &leader);
    void cocher(const TEvoLeader &leader);

    TableauResultats m_tableau;
    SitesCoches m_coches;
};
