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
    void filtresRestaures() override;
    TFrameTABPosit &ecran() const;

    // The list of earlier reports, hidden when there is none; and the one that it names, -1 for none.
    void remplirPrecedents(TZeltoComboBox *liste, bool garder);
    int rapportCompare(const TZeltoComboBox *liste) const;
    // The list of weeks to sum traffic over, which follows those of the other parts.
    TZeltoComboBox *ajouterCumul(FiltresPartie::Premier premier);
    void remplirCumul(bool garder);

private:
    void suivreCumul(int semaines);

    TZeltoComboBox *m_cumul = nullptr;
};
