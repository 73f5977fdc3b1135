#pragma once

#include "displaykit/tables/TableauResultats.h"
#include "results/leaders/meilleuresPages.h"

class EcranVues;
class TUnPanelContenu;

// The detailed analysis: the ticked sites, each a node over its best pages.
class TableauDetail
{
public:
    // Adds its view to `contenu`.
    TableauDetail(EcranVues &ecran, TUnPanelContenu &contenu);

    void remplir(const QList<TAnacGroupe> &sites);

private:
    EcranVues &m_ecran;
    TableauResultats m_tableau;
};
