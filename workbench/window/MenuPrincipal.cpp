#include "workbench/window/MenuPrincipal.h"

#include "pictures/TFormG.h"
#include "projects/TGestionnaireParams.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "workbench/window/StyleMenu.h"

#include <QMouseEvent>

namespace {

constexpr int SOUS_MENU = -1;

struct Entree
{
    int niveau;
    int action;
    const TableauTextes &textes;
    int texte;
    int image = 0;
};

const Entree ENTREES[] = {
    {1, SOUS_MENU, TexteMenuPrincipal, 0}, // current project
    {2, SOUS_MENU, TexteMenuPrincipal, 1, ii_icone_plus},
    {3, ac_PERF, NomModulePerf, 0, ii_localisable_logoPERF_P},
    {3, ac_POP, NomModulePop, 0, ii_localisable_logoPOP_P},
    {3, ac_CONC, NomModuleConc, 0, ii_localisable_logoCONC_P},
    {3, ac_IND, NomModuleInd, 0, ii_localisable_logoIND_P},
    {3, ac_SITE, NomModuleSite, 0, ii_localisable_logoSITE_P},
    {3, ac_PAGE, NomModulePage, 0, ii_localisable_logoPAGE_P},
    {2, ac_groupes, TexteMenuPrincipal, 2, ii_icone_filtreGroupe},
    {2, ac_optionProjet, TexteMenuPrincipal, 3},
    {2, ac_importerLePrj, TexteMenuPrincipal, 28},
    {2, ac_FermerProjet, TexteMenuPrincipal, 4},
    {1, SOUS_MENU, TexteMenuPrincipal, 5}, // current analysis
    {2, ac_anaExecuter, TexteMenuPrincipal, 6, ii_icone_logoZeltoFlesh},
    {2, ac_anaPlanif, TexteMenuPrincipal, 7, ii_icone_calendrier},
    {2, ac_anaExport, TexteMenuPrincipal, 8, ii_icone_exporter},
    {2, ac_anaPAram, TexteMenuPrincipal, 9, ii_icone_outils},
    {2, ac_AnaFermer, TexteMenuPrincipal, 10},
    {1, SOUS_MENU, TexteMenuPrincipal, 20, ii_icone_BDD},
    {2, SOUS_MENU, TexteMenuPrincipal, 21, ii_icone_BDD_sauvegarder},
    {3, ac_sauvMaintenantKRV, TexteMenuPrincipal, 22},
    {3, ac_sauvAutoKrv, TexteMenuPrincipal, 23, ii_icone_option_inactif},
    {2, ac_restaurerBase, TexteMenuPrincipal, 24, ii_icone_BDD_restaurer},
    {2, SOUS_MENU, TexteMenuPrincipal, 25, ii_icone_BDD_nettoyer},
    {3, ac_nettoyerMaintenant, TexteMenuPrincipal, 22},
    {3, ac_nettoyerAuto, TexteMenuPrincipal, 23, ii_icone_option_inactif},
    {1, ac_exporterPrj, TexteMenuPrincipal, 26, ii_icone_BDD_exporterPrj},
    {1, ac_importerPrj, TexteMenuPrincipal, 27, ii_icone_BDD_importerPrj},
    {1, ac_optionKRV, TexteMenuPrincipal, 11, ii_icone_outils},
    {1, ac_manager, TexteMenuPrincipal, 12, ii_icone_manager},
    {1, ac_aide, TexteMenuPrincipal, 13, ii_icone_aide},
    {1, ac_ListeProjet, TexteMenuPrincipal, 14, ii_icone_fermerMenu},
};

QIcon icone(int image)
{
    return image ? QIcon(QPixmap::fromImage(FormG().getImage(image))) : QIcon();
}

bool activer(QMenu *menu, const std::function<bool(int)> &possible)
{
    bool une = false;
    for (QAction *action : menu->actions()) {
        action->setEnabled(action->menu() ? activer(action->menu(), possible) : possible(action->data().toInt()));
        une = une || action->isEnabled();
    }
    return une;
}

QAction *trouver(const QMenu *menu, int code)
{
    for (QAction *action : menu->actions()) {
        if (action->menu()) {
            if (QAction *trouvee = trouver(action->menu(), code))
                return trouvee;
        } else if (action->data().toInt() == code) {
            return action;
        }
    }
    return nullptr;
}

} // namespace

void MenuSobre::mouseMoveEvent(QMouseEvent *evenement)
{
    QAction *action = actionAt(evenement->position().toPoint());
    if (action && action == m_sousSouris && action == activeAction())
        return;
    m_sousSouris = action;
    QMenu::mouseMoveEvent(evenement);
}

void MenuSobre::leaveEvent(QEvent *evenement)
{
    m_sousSouris = nullptr;
    QMenu::leaveEvent(evenement);
}

MenuPrincipal::MenuPrincipal(TGestionnaireParams &params, QWidget *parent) : MenuSobre(parent), m_params(params)
{
    auto *style = new StyleMenu;
    style->setParent(this);
    setStyle(style);
    QList<QMenu *> niveaux{this};
    for (const Entree &entree : ENTREES) {
        niveaux.resize(entree.niveau);
        const QString texte = QString(entree.textes[entree.texte]).remove('&');
        if (entree.action == SOUS_MENU) {
            auto *menu = new MenuSobre(texte, niveaux.last());
            menu->setStyle(style);
            menu->setIcon(icone(entree.image));
            niveaux.last()->addMenu(menu);
            niveaux.append(menu);
        } else {
            niveaux.last()->addAction(icone(entree.image), texte)->setData(entree.action);
        }
    }
    connect(this, &QMenu::triggered, this, [this](QAction *action) { emit choisie(action->data().toInt()); });
}

void MenuPrincipal::ouvrir(const QPoint &coin, const std::function<bool(int)> &possible)
{
    activer(this, possible);
    for (const auto &[action, reglage] :
         {std::pair(ac_sauvAutoKrv, "sauv_chaine"), {ac_nettoyerAuto, "nettoyage_auto"}})
        trouver(this, action)
            ->setIcon(icone(m_params.GetParam(reglage).isEmpty() ? ii_icone_option_inactif : ii_icone_option_actif));
    setAttribute(Qt::WA_NoMouseReplay); // a click on the logo closes the menu and doesn't open it again
    popup(coin);
}
