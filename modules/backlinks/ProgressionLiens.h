#pragma once

#include "displaykit/DernierTravail.h"
#include "moduleshell/views/PanneauProgression.h"

#include <array>

class QLabel;
class ServicesModule;

// A backlink run: under the bar of the whole, one for each of its three phases.
class ProgressionLiens : public PanneauProgression
{
public:
    explicit ProgressionLiens(ServicesModule &services);

    void ouvrir(const IdsRapport &ids, bool avecPrecedent) override;
    void progression(int pourcent) override;
    void etape(const QString &) override { relire(); }

private:
    void relire();

    struct Phase
    {
        BarreProgression *barre;
        QLabel *compte;
    };
    ServicesModule &m_services;
    std::array<Phase, 3> m_phases{};
    IdsRapport m_ids;
    DernierTravail m_lecture; // one at a time: messages come in bursts
    bool m_aRelire = false;
};
