#pragma once

#include "displaykit/tables/TableauResultats.h"
#include "modules/indexwatch/PartieIndexation.h"

class TGraphiqueEcran;

// How many pages of a site each engine announces and lists, as a table and over time.
class PartieResume : public PartieIndexation
{
public:
    explicit PartieResume(TFramePres &ecran);

    void remplirFiltres(bool garder) override;

protected:
    void remplirSansTravail() override;

private:
    void remplirTableau(const ResumePresence &resume);

    TFramePres &m_ecran;
    TableauResultats m_tableau;
    TGraphiqueEcran *graph_Resume;
};
