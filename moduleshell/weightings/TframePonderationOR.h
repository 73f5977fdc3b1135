#pragma once

#include "moduleshell/weightings/EditeurPonderation.h"
#include "querystores/TdatasetOR.h"

class ListePoids;

// The weights of a report's search engines. They are those of all projects.
class TframePonderationOR : public EditeurPonderation
{
    Q_OBJECT
public:
    explicit TframePonderationOR(const TdatasetOR &dataset);
    bool modifie() const override;

private:
    QWidget *creerHaut();
    void remplir(const QString &filtre);
    void valider();

    const TdatasetOR m_dataset;
    ListePoids *AdvORPonderations;
};
