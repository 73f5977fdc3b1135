#pragma once

#include "moduleshell/views/EcranVues.h"
#include "results/backlinks/RapportLiens.h"

class PopupLiens;
struct ContenuPopupLiens;

// The screen of the backlinks: four views of one report, and the popup that two of them open.
class TFrameNOTO : public EcranDe<RapportLiens>
{
    Q_OBJECT
public:
    explicit TFrameNOTO(ServicesModule &services, QWidget *parent = nullptr);

    QList<Choix> choixSites() const; // of the shown report
    void montrerLiens(const ContenuPopupLiens &contenu);

protected:
    void rapportPose(bool garder) override;

private:
    PopupLiens *m_popup = nullptr;
};
