#pragma once

#include "moduleshell/weightings/EditeurPonderation.h"

class ListePoids;
class Tponderation_Positions;

// The weights of the ranks. They are those of all projects.
class TframePonderationPositions : public EditeurPonderation
{
    Q_OBJECT
public:
    explicit TframePonderationPositions(const Tponderation_Positions &poids);
    bool modifie() const override;

private:
    QWidget *creerHaut();
    void Valider();

    ListePoids *AdvPosPonderations;
};
