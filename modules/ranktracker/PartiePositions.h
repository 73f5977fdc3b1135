#pragma once

#include "moduleshell/views/PartieVue.h"
#include "results/positions/RapportPositions.h"

#include <QPointer>

class TFrameTABPosit;

// A part of the rank tracker's screen.
class PartiePositions : public PartieDe<RapportPositions>
{
public:
    PartiePositions(TFrameTABPosit &ecran, const char *nom);

    // Waits for the visibility scores of all reports.
    virtual bool utiliseScores() const { return false; }

protected:
    std::optional<QString> obstacle() override;
    TFrameTABPosit &ecran() const;
};
