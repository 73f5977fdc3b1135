#pragma once

#include "displaykit/zones/TUnFiltre.h"

#include <QScrollBar>

#include <memory>
#include <vector>

class TGestionZoneFiltre;

// What one view filters on: its filters, stacked from the top. They scroll where they have too little room.
class TUnPanelFiltre
{
public:
    TUnPanelFiltre(QWidget *panel, TGestionZoneFiltre *zone);

    QWidget *panel() const { return m_panel; }
    QScrollBar *barre() const { return m_barre; }

    TUnFiltre *AjouterFiltre(const TUnFiltre::Controles &controles);

    int nombre() const { return int(m_filtres.size()); }
    TUnFiltre *filtre(int index) const;
    bool FiltreActif() const;

    void Disposer();
    // A filter came into force or went: the zone's badges look otherwise.
    void signalerChangement() const;

private:
    QPointer<QWidget> m_panel;
    QPointer<QScrollBar> m_barre;
    TGestionZoneFiltre *m_zone;
    std::vector<std::unique_ptr<TUnFiltre>> m_filtres;
};
