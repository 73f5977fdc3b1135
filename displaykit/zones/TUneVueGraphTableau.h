#pragma once

#include "displaykit/zones/VueTableauEtGraphique.h"

class QLabel;

// A chart above a table, each with its band and its header, and one or two banners.
class TUneVueGraphTableau : public VueTableauEtGraphique
{
public:
    using VueTableauEtGraphique::VueTableauEtGraphique;

    void Placer() override;
    void setEnteteTableau(QWidget *panneau, QLabel *image, QLabel *titre);
    void setEnteteGraph(QWidget *panneau, QLabel *image, QLabel *titre);

private:
    void preparerEntete(QWidget *panneau, QLabel *image, QLabel *titre) const;

    QPointer<QWidget> m_enteteTableau, m_enteteGraph;
};
