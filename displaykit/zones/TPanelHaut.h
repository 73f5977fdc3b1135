#pragma once

#include <QList>
#include <QPointer>

class QWidget;
class TLabelHTML;
class TZeltoBTMultiple;
class TZeltoTitreGraphique;

// One panel of the top zone: titles or a large switch from the top, text at the foot.
class TPanelHaut
{
public:
    explicit TPanelHaut(QWidget *panel);

    QWidget *panel() const { return m_panel; }
    void ajouterTitre(TZeltoTitreGraphique *titre);
    void ajouterLabelHTML(TLabelHTML *label);
    void setBoutonMultiple(TZeltoBTMultiple *bouton);
    // Stands at the right edge.
    void setBoutonDroit(TZeltoBTMultiple *bouton);

    void placer() const;

private:
    QPointer<QWidget> m_panel;
    QList<QPointer<QWidget>> m_enHaut;
    QList<QPointer<TLabelHTML>> m_labels;
    QPointer<TZeltoBTMultiple> m_droite;
};
