#pragma once

#include "modules/indexwatch/PartieIndexation.h"

struct Cellule;
class Grille;
class TGestionnaireTableau;
class TGraphiqueEcran;

// How many pages of a site each engine announces and lists, as a table and over time.
class PartieResume : public PartieIndexation
{
public:
    explicit PartieResume(TFramePres &ecran);

protected:
    void remplirSansTravail() override;

private:
    // The last two are hidden: they are drawn beside the numbers.
    enum Colonne { Moteur, Annoncees, Listees, PresAnnoncees, PresListees, NombreColonnes };

    void remplirTableau(const ResumePresence &resume);
    bool estTotal(int ligne) const;
    Cellule decrire(int colonne, int ligne) const;

    Grille *adv_Resume;
    TGestionnaireTableau *m_tableau;
    TGraphiqueEcran *graph_Resume;
};
