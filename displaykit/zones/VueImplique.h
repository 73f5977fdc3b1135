#pragma once

#include "displaykit/zones/VueResultat.h"

class TLabelHTML;

// Base of the views where a table drives what stands below it: a tab joins the chosen range of its columns to the
// framed container of the detail.
class VueImplique : public VueResultat
{
public:
    void setColonnes(int premiere, int derniere);

protected:
    VueImplique(TGestionnairePositionnementZone *gestionnaire, QWidget *conteneur, Grille *grille, QWidget *bandeCentre,
                QWidget *detail);

    // Places the table, the band under it, the tab and the container, down to the view's foot; gives the height of the
    // container.
    int poserDetail(int y, int gauche, int largeurGrille) const;
    // Each gives the top of what follows it.
    int poserHaut(QWidget *panneau) const;
    int poserTitre(TLabelHTML *titre) const;
    static void stylerTitre(TLabelHTML *titre);

    QPointer<Grille> m_grille;
    QPointer<QWidget> m_marque; // the tab
    QPointer<QWidget> m_detail; // the container
    QPointer<QWidget> m_ligne;  // takes the container's border away under the tab
    int m_premiere = 0;
    int m_derniere = 0;

private:
    void poserMarque() const;
};
