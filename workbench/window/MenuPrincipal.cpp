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
    std::function<QString()> texte;
    int image = 0;
};

const Entree ENTREES[] = {
    {1, SOUS_MENU, TexteMenuPrincipal::projetEnCours},
    {2, SOUS_MENU, TexteMenuPrincipal::nouvelleAnalyse, ii_icone_plus},
    {3, ac_PERF, NomModulePerf, ii_localisable_logoPERF_P},
    {3, ac_POP, NomModulePop, ii_localisable_logoPOP_P},
    {3, ac_CONC, NomModuleConc, ii_localisable_logoCONC_P},
    {3, ac_IND, NomModuleInd, ii_localisable_logoIND_P},
    {3, ac_SITE, NomModuleSite, ii_localisable_logoSITE_P},
    {3, ac_PAGE, NomModulePage, ii_localisable_logoPAGE_P},
    {2, ac_groupes, TexteMenuPrincipal::groupes, ii_icone_filtreGroupe},
    {2, ac_optionProjet, TexteMenuPrincipal::optionsProjet},
    {2, ac_importerLePrj, TexteMenuPrincipal::exporterLeProjet},
    {2, ac_FermerProjet, TexteMenuPrincipal::fermerProjet},
    {1, SOUS_MENU, TexteMenuPrincipal::analyseEnCours},
    {2, ac_anaExecuter, TexteMenuPrincipal::executer, ii_icone_logoZeltoFlesh},
    {2, ac_anaPlanif, TexteMenuPrincipal::planifier, ii_icone_calendrier},
    {2, ac_anaExport, TexteMenuPrincipal::exporterAnalyse, ii_icone_exporter},
    {2, ac_anaPAram, TexteMenuPrincipal::parametresAnalyse, ii_icone_outils},
    {2, ac_AnaFermer, TexteMenuPrincipal::fermerAnalyse},
    {1, SOUS_MENU, TexteMenuPrincipal::baseDeDonnees, ii_icone_BDD},
    {2, SOUS_MENU, TexteMenuPrincipal::sauvegarder, ii_icone_BDD_sauvegarder},
    {3, ac_sauvMaintenantKRV, TexteMenuPrincipal::maintenant},
    {3, ac_sauvAutoKrv, TexteMenuPrincipal::automatique, ii_icone_option_inactif},
    {2, ac_restaurerBase, TexteMenuPrincipal::restaurer, ii_icone_BDD_restaurer},
    {2, SOUS_MENU, TexteMenuPrincipal::nettoyer, ii_icone_BDD_nettoyer},
    {3, ac_nettoyerMaintenant, TexteMenuPrincipal::maintenant},
    {3, ac_nettoyerAuto, TexteMenuPrincipal::automatique, ii_icone_option_inactif},
    {1, ac_exporterPrj, TexteMenuPrincipal::exporterUnProjet, ii_icone_BDD_exporterPrj},
    {1, ac_importerPrj, TexteMenuPrincipal::importerUnProjet, ii_icone_BDD_importerPrj},
    {1, ac_optionKRV, TexteMenuPrincipal::options, ii_icone_outils},
    {1, ac_manager, TexteMenuPrincipal::manager, ii_icone_manager},
    {1, ac_aide, TexteMenuPrincipal::aide, ii_icone_aide},
    {1, ac_ListeProjet, TexteMenuPrincipal::listeProjets, ii_icone_fermerMenu},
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
        const QString texte = entree.texte().remove('&');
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
