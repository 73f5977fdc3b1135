#pragma once

#include "moduleshell/views/EcranVues.h"
#include "results/positions/RapportPositions.h"

class TthreadScore;

// The result screen of rank tracking. A report that is being collected is read again as it fills.
class TFrameTABPosit : public EcranDe<RapportPositions>
{
    Q_OBJECT
public:
    explicit TFrameTABPosit(ServicesModule &services, QWidget *parent = nullptr);

    void progression(int pourcent) override;
    bool occupe() const override;
    void autreRapportFini() override { signalerChangements(Changement::Rapports); }
    void traficRecu() override { signalerChangements(Changement::Trafic); }

    TthreadScore &scores() const { return *m_scores; }

signals:
    // Over how many weeks traffic is summed is one choice for all views.
    void cumulChoisi(int semaines);

protected:
    void rapportPose(bool garder) override;
    void rapportMontre() override;
    void changementsAppliques(Changements changements) override;

private:
    void suivreScores();

    TthreadScore *m_scores;
    QTimer m_relecture;
};
