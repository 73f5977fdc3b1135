#include "displaykit/zones/TPanelHaut.h"

#include "controls/TLabelHTML.h"
#include "controls/TZeltoBTMultiple.h"
#include "controls/TZeltoTitreGraphique.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/zones/ControlesAdoptes.h"

TPanelHaut::TPanelHaut(QWidget *panel) : m_panel(panel)
{
    StylerPanneau(panel, FondBlanc);
}

void TPanelHaut::ajouterTitre(TZeltoTitreGraphique *titre)
{
    adopter(titre, m_panel);
    m_enHaut.append(titre);
}

void TPanelHaut::ajouterLabelHTML(TLabelHTML *label)
{
    adopter(label, m_panel);
    StylerLabelHTML(label, 2);
    m_labels.append(label);
}

void TPanelHaut::setBoutonMultiple(TZeltoBTMultiple *bouton)
{
    adopter(bouton, m_panel);
    bouton->SetAutoSize(false);
    bouton->SettypeBoutton(tbm_grand);
    m_enHaut.append(bouton);
}

void TPanelHaut::setBoutonDroit(TZeltoBTMultiple *bouton)
{
    adopter(bouton, m_panel);
    bouton->SetAutoSize(true);
    bouton->SettypeBoutton(tbm_normale);
    m_droite = bouton;
}

void TPanelHaut::placer() const
{
    const int largeur = m_panel->width();
    int y = 0;
    for (const auto &controle : m_enHaut) {
        if (!montre(controle))
            continue;
        controle->setGeometry(0, y, largeur, controle->sizeHint().height());
        y += controle->height();
    }
    int bas = m_panel->height();
    for (const auto &label : m_labels) {
        if (!montre(label))
            continue;
        bas -= label->height();
        label->setGeometry(3, bas, largeur - 6, label->height());
    }
    if (m_droite) {
        m_droite->move(largeur - m_droite->width() - 30, 8);
        m_droite->raise();
    }
}
