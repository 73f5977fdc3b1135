#include "displaykit/zones/TUnPanelContenu.h"

#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/zones/ControlesAdoptes.h"

namespace {
class TUneVueVide : public VueResultat
{
public:
    using VueResultat::VueResultat;
    void Placer() override {}
};
} // namespace

TUnPanelContenu::TUnPanelContenu(TGestionnairePositionnementZone *gestionnaire, QWidget *panel)
    : m_gestionnaire(gestionnaire), m_panel(panel)
{
    StylerPanneau(panel, FondBlanc);
}

void TUnPanelContenu::setVisible(bool visible)
{
    if (m_panel)
        m_panel->setVisible(visible);
}

TUneVue *TUnPanelContenu::vue(int index) const
{
    return index >= 0 && index < nombre() ? m_vues[index].get() : nullptr;
}

void TUnPanelContenu::placer() const
{
    for (const auto &vue : m_vues) {
        if (!montre(vue->zone))
            continue;
        vue->zone->setGeometry(m_panel->rect());
        vue->Placer();
    }
}

TUneVue *TUnPanelContenu::ajouter(std::unique_ptr<TUneVue> vue)
{
    adopter(vue->zone, m_panel);
    m_vues.push_back(std::move(vue));
    return m_vues.back().get();
}

TUneVue *TUnPanelContenu::ajouterVueVide(QWidget *panneau)
{
    return ajouter(std::make_unique<TUneVueVide>(panneau, m_gestionnaire));
}
