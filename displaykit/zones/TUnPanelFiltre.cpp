#include "displaykit/zones/TUnPanelFiltre.h"

#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/zones/ControlesAdoptes.h"
#include "displaykit/zones/TGestionZoneFiltre.h"
#include "pictures/TFormG.h"

#include <QLabel>
#include <QScrollBar>

namespace {
constexpr int HauteurBande = 10;
}

TUnPanelFiltre::TUnPanelFiltre(QWidget *panel, TGestionZoneFiltre *zone)
    : m_panel(panel), m_barre(new QScrollBar(panel)), m_zone(zone)
{
    StylerPanneau(panel, FondBlanc);
    m_barre->setSingleStep(20);
    QObject::connect(m_barre, &QScrollBar::valueChanged, zone, [this] { Disposer(); });
    const auto degrade = [panel](int numero, int haut, int hauteur) {
        auto *fond = new QLabel(panel);
        fond->setPixmap(QPixmap::fromImage(FormG().getImage(numero)));
        fond->setScaledContents(true);
        fond->setGeometry(0, haut, TGestionZoneFiltre::LargeurPanel, hauteur);
        fond->lower();
    };
    degrade(ii_interface_filtre_degraderFondHaut, 0, HauteurBande);
    degrade(ii_interface_filtre_degraderFond, HauteurBande, FormG().getHauteurImage(ii_interface_filtre_degraderFond));
}

TUnFiltre *TUnPanelFiltre::AjouterFiltre(const TUnFiltre::Controles &controles)
{
    auto *panel = new QWidget;
    adopter(panel, m_panel);
    panel->resize(TGestionZoneFiltre::LargeurPanel, panel->height());
    m_filtres.push_back(std::make_unique<TUnFiltre>(this, panel, controles));
    return m_filtres.back().get();
}

TUnFiltre *TUnPanelFiltre::filtre(int index) const
{
    return index >= 0 && index < nombre() ? m_filtres[index].get() : nullptr;
}

bool TUnPanelFiltre::FiltreActif() const
{
    return std::any_of(m_filtres.begin(), m_filtres.end(), [](const auto &filtre) { return filtre->Actif(); });
}

void TUnPanelFiltre::Disposer()
{
    int y = HauteurBande - m_barre->value();
    for (const auto &filtre : m_filtres) {
        if (!filtre->panel() || filtre->panel()->isHidden())
            continue;
        filtre->Disposer();
        filtre->panel()->move(0, y);
        y += filtre->panel()->height();
    }
    const int hauteur = m_panel->height(), largeur = m_barre->sizeHint().width();
    m_barre->setGeometry(m_panel->width() - largeur, 0, largeur, hauteur);
    m_barre->setPageStep(hauteur);
    m_barre->setRange(0, std::max(0, y + m_barre->value() - hauteur));
    m_barre->setVisible(m_barre->maximum() > 0);
    m_barre->raise();
}

void TUnPanelFiltre::signalerChangement() const
{
    m_zone->signalerChangement();
}
