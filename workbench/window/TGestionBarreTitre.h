#pragma once

#include "projects/constantes.h"

#include <QWidget>

class BoutonImage;
class QLabel;
class MenuPrincipal;
class TGestionnaireParams;
class TLabelHTML;
class TZeltoButton;

// The main window's title bar. The window is moved by it.
class TGestionBarreTitre : public QWidget
{
    Q_OBJECT
public:
    TGestionBarreTitre(TGestionnaireParams &params, QWidget *parent);

    // Incidents of running analyses. The text on the bar counts each analysis once.
    void AjouterIncident(const IdsRapport &analyse);
    void RetirerIncident(const IdsRapport &analyse);
    void OublierIncidents();
    QString TexteTaches() const;
    // Kilobytes a second; "0" hides it.
    void AfficherVitesse(const QString &vitesse);
    // The task server is being started again after a crash.
    void AfficherRelance(bool enCours);
    void Placer();

    // Which entries of the menu can be chosen now.
    std::function<bool(int)> possible;

    TZeltoButton *bt_tache, *bt_captchaGoogle;

signals:
    void actionMenu(int action);
    void taches();

protected:
    void resizeEvent(QResizeEvent *) override;
    void paintEvent(QPaintEvent *) override;
    void mousePressEvent(QMouseEvent *evenement) override;
    void mouseMoveEvent(QMouseEvent *evenement) override;
    void mouseReleaseEvent(QMouseEvent *) override;
    void mouseDoubleClickEvent(QMouseEvent *) override;

private:
    void AfficherMenu();
    void basculerTaille();

    BoutonImage *BARRECLOSE, *BARREAUGMENTER, *BARRENORMAL, *BARREDIMIN, *bt_menuLogo;
    TLabelHTML *lb_tache;
    QLabel *LabelVitesse;
    MenuPrincipal *m_menu;
    QList<IdsRapport> m_incidents;
    QPoint m_presse;
    bool m_aDeplacer = false;
};
