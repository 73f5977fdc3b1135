#pragma once

#include "displaykit/zones/TUnPanelFiltre.h"

class QPainter;

// The filter column at the right of a result screen: a header with counts, a strip that folds it away, and the filters
// of the view that is shown.
class TGestionZoneFiltre : public QObject
{
    Q_OBJECT
public:
    static constexpr int Largeur = 250;
    static constexpr int LargeurReduite = 51;
    static constexpr int LargeurPanel = 228;

    explicit TGestionZoneFiltre(QWidget *panel);
    ~TGestionZoneFiltre() override;

    QWidget *panel() const { return m_panel; }
    int largeur() const { return m_reduite ? LargeurReduite : Largeur; }

    TUnPanelFiltre *AjouterPanel(QWidget *panel);
    int nombre() const { return int(m_panels.size()); }
    TUnPanelFiltre *panelFiltre(int index) const;

    // Numbers below 0 are not shown.
    void SetTitre(const QString &titre, int nombre1, int nombre2);
    void Reduire(bool reduire);
    bool estReduite() const { return m_reduite; }
    void Disposer();
    void signalerChangement();

signals:
    void largeurChangee();

private:
    bool eventFilter(QObject *objet, QEvent *evenement) override;
    bool filtreActif() const;
    QString nombres() const;
    void dessinerEntete(QPainter &peintre) const;
    void dessinerBandeGauche(QPainter &peintre) const;
    void dessinerReduit(QPainter &peintre) const;

    QPointer<QWidget> m_panel;
    QPointer<QWidget> m_entete, m_bandeGauche, m_bandeReduite;
    bool m_reduite = false;
    QString m_titre;
    int m_nombre1 = -1, m_nombre2 = -1;
    std::vector<std::unique_ptr<TUnPanelFiltre>> m_panels;
};
