#pragma once

#include <QMenu>

class TGestionnaireParams;

// What the entries of the main menu ask for. The numbers are those of ActionMenu.
enum ActionPrincipale {
    ac_PERF = 0,
    ac_POP = 1,
    ac_CONC = 2,
    ac_IND = 3,
    ac_SITE = 4,
    ac_PAGE = 5,
    ac_groupes = 6,
    ac_optionProjet = 7,
    ac_FermerProjet = 8,
    ac_anaExecuter = 9,
    ac_anaPlanif = 10,
    ac_anaExport = 11,
    ac_anaPAram = 12,
    ac_AnaFermer = 13,
    ac_optionKRV = 14,
    ac_manager = 15,
    ac_aide = 16,
    ac_ListeProjet = 17,
    ac_sauvMaintenantKRV = 19,
    ac_sauvAutoKrv = 20,
    ac_restaurerBase = 21,
    ac_nettoyerMaintenant = 22,
    ac_nettoyerAuto = 23,
    ac_exporterPrj = 24,
    ac_importerPrj = 25,
    ac_importerLePrj = 26,
};

// Paints a line again only when the mouse comes to it or leaves it.
class MenuSobre : public QMenu
{
    Q_OBJECT
public:
    using QMenu::QMenu;

protected:
    void mouseMoveEvent(QMouseEvent *evenement) override;
    void leaveEvent(QEvent *evenement) override;

private:
    QAction *m_sousSouris = nullptr;
};

// The menu behind the logo of the main window.
class MenuPrincipal : public MenuSobre
{
    Q_OBJECT
public:
    MenuPrincipal(TGestionnaireParams &params, QWidget *parent);

    // Opens it with the entries enabled for which `possible` says so; an entry with no such one under it is disabled.
    void ouvrir(const QPoint &coin, const std::function<bool(int)> &possible);

signals:
    void choisie(int action);

private:
    TGestionnaireParams &m_params;
};
