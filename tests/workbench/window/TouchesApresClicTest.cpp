#include "tests/support/screens/TouchesApresClic.h"

#include "controls/TApplicationKorvel.h"
#include "controls/TZeltoBTMultiple.h"
#include "displaykit/TCouverture.h"
#include "projects/example/ProjetExemple.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesCadres.h"
#include "taskserver/taskwindow/TFormGestiondesTaches.h"
#include "tests/workbench/window/FenetreAtelier.h"
#include "workbench/TGestionActionTab.h"
#include "workbench/analyses/TFrameProjetProfil.h"
#include "workbench/analyses/actionsAnalyse.h"
#include "workbench/home/TFrameListeProjets.h"
#include "workbench/options/pagesOptions.h"
#include "workbench/project/TTabOnglet.h"
#include "workbench/setup/BandeOnglets.h"
#include "workbench/window/MenuPrincipal.h"
#include "workbench/window/TGestionBarreTitre.h"
#include "workbench/wizard/PageContenu.h"
#include "workbench/wizard/PageMoteurs.h"
#include "workbench/wizard/PageSites.h"
#include "workbench/wizard/TframeCreaProjet.h"

using Etapes = TouchesApresClic::Etapes;

// Whoever reads on by keyboard after a click changes nothing: in each page of the main window and of the task window,
// and in each popup that they open.
class TouchesApresClicTest : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase();
    void neChangentRien_data();
    void neChangentRien();

private:
    Etapes accueil(const Etapes &suite = {});
    Etapes tableauDeBord(const Etapes &suite = {});
    Etapes analyse(Genre genre, int entree);
    Etapes assistant(int page);
    Etapes options(const QString &titre);
    Etapes demander(int action);
    Etapes taches(int page);

    template<class Controle>
    Controle &trouver() const
    {
        for (Controle *controle : m_fenetre->findChildren<Controle *>())
            if (controle->isVisible())
                return *controle;
        qFatal("No %s", Controle::staticMetaObject.className());
    }
    // By its caption.
    QAbstractButton *bouton(const QString &texte) const
    {
        for (auto *bouton : m_fenetre->findChildren<QAbstractButton *>()) {
            const auto *habille = qobject_cast<const TZeltoButton *>(bouton);
            if (bouton->isVisible() && (habille ? habille->Caption() : bouton->text()) == texte)
                return bouton;
        }
        qFatal("No button %s", qPrintable(texte));
    }
    QAbstractButton *croix() const
    {
        for (auto *popup : m_fenetre->findChildren<TpopUpModelGenerique *>())
            if (popup->isVisible())
                for (auto *bouton : popup->findChildren<QAbstractButton *>(Qt::FindDirectChildrenOnly))
                    return bouton;
        qFatal("No popup");
    }
    template<class Liste>
    const Grille &grille() const
    {
        return *trouver<Liste>().template findChild<Grille *>();
    }
    void cliquerLigne(const Grille &grille, const QString &nom, bool surTexte);

    std::shared_ptr<BaseDeTest> m_base;
    std::unique_ptr<QWidget> m_fenetre;
    FenetreAtelier *m_atelier = nullptr;
    TouchesApresClic m_touches;
    bool m_accueilLu = false;
    int m_numero = 0; // of the next project that the wizard makes
};

void TouchesApresClicTest::initTestCase()
{
    TCouverture::utiliserFenetres(false); // without a window manager nobody stacks them
    m_base = std::make_shared<BaseDeTest>();
    semerProjet(*m_base, "Client");
    TGestionnaireParams(*m_base).SetParam(PARAM_STATISTIQUES, "NON", true);
    m_touches.occupe = [this] { return !m_accueilLu; };
}

void TouchesApresClicTest::cliquerLigne(const Grille &grille, const QString &nom, bool surTexte)
{
    for (const int ligne : grille.lignesAffichees())
        if (grille.cellule(0, ligne).texte.contains(nom)) {
            const QRect cellule = grille.rectangleCellule(0, ligne);
            return m_touches.cliquer(*grille.viewport(),
                                     surTexte ? cellule.topLeft() + QPoint(50, 14) : cellule.center());
        }
    QTest::qFail(qPrintable("No row: " + nom), __FILE__, __LINE__);
}

Etapes TouchesApresClicTest::accueil(const Etapes &suite)
{
    return Etapes{[this] {
               m_fenetre.reset();
               m_fenetre.reset(m_atelier = new FenetreAtelier(m_base));
               m_accueilLu = false;
               connect(m_atelier->FramePageAcProjets1, &TFramePageAcProjets::lu, this, [this] { m_accueilLu = true; });
               connect(m_atelier->barre, &TGestionBarreTitre::taches, this,
                       [this] { m_touches.faits << "task window"; });
               m_fenetre->setMinimumSize(0, 0); // the screen of the tests is small
               m_fenetre->resize(1016, 715);
               m_fenetre->show();
           }} +
           suite;
}

Etapes TouchesApresClicTest::tableauDeBord(const Etapes &suite)
{
    return accueil({[this] { cliquerLigne(grille<TFrameListeProjets>(), "Client", true); }}) + suite;
}

// The entry of the small menu that hangs from its row.
Etapes TouchesApresClicTest::analyse(Genre genre, int entree)
{
    constexpr int HAUTEUR_ENTREE = 26;
    return tableauDeBord({[=, this] {
                              const auto &profils = m_atelier->profils();
                              const auto profil = std::ranges::find(profils, genre, &TProjetProfil::genre);
                              cliquerLigne(grille<TFrameProjetProfil>(), profil->nom, false);
                          },
                          [=, this] {
                              const auto &menu = trouver<TGestionActionTab>();
                              m_touches.cliquer(menu, {menu.width() / 2, entree * HAUTEUR_ENTREE + HAUTEUR_ENTREE / 2});
                          }});
}

Etapes TouchesApresClicTest::assistant(int page)
{
    Etapes etapes = accueil({[this] { m_touches.cliquer(*m_atelier->FramePageAcProjets1->bt_creerProjet); }});
    for (int quittee = TframeCreaProjet::CONTENU; quittee < page; ++quittee)
        etapes << [=, this] {
            auto &cadre = trouver<TframeCreaProjet>();
            if (quittee == TframeCreaProjet::CONTENU)
                cadre.page1->ed_etp1_nomProjet->setText("Nouveau " + QString::number(++m_numero));
            else if (quittee == TframeCreaProjet::SITES)
                cadre.page2->ed_etp2_urlprincipale->setText("http://www.exemple.fr");
            else if (quittee == TframeCreaProjet::MOTEURS)
                cadre.page3->FrameORMCVJX1->proposerMotsCles({"alpha"});
            m_touches.cliquer(*cadre.bt_suivant);
        };
    return etapes;
}

Etapes TouchesApresClicTest::options(const QString &titre)
{
    return demander(ac_optionKRV) + Etapes{[=, this] { m_touches.cliquer(trouver<BandeOnglets>(), titre); }};
}

// What the main menu asks for.
Etapes TouchesApresClicTest::demander(int action)
{
    return tableauDeBord({[=, this] { m_atelier->ActionMenu(action); }});
}

Etapes TouchesApresClicTest::taches(int page)
{
    return {[this] {
                const auto empiler = [this](const TPileActionRetour &action) {
                    m_touches.faits << QString("task %1 %2").arg(action.genre).arg(action.ids.profil);
                };
                m_fenetre.reset();
                m_accueilLu = true;
                auto *fenetre = new TFormGestiondesTaches(
                    {empiler, [this] { static_cast<TFormGestiondesTaches &>(*m_fenetre).montrerListes(tachesEssai()); },
                     m_base});
                m_fenetre.reset(fenetre);
                fenetre->Afficher();
            },
            [=, this] {
                const auto &pages = trouver<TZeltoBTMultiple>();
                m_touches.cliquer(pages, pages.Items()[page]);
            }};
}

void TouchesApresClicTest::neChangentRien_data()
{
    QTest::addColumn<Etapes>("etapes");
    QTest::addColumn<QList<Qt::Key>>("sauf");
    const auto page = [](const QString &nom, const Etapes &etapes, const QList<Qt::Key> &sauf = {}) {
        QTest::newRow(qPrintable(nom)) << etapes << sauf;
    };
    const QList<Qt::Key> menu{Qt::Key_Escape};       // closes it
    const QList<Qt::Key> formulaire{Qt::Key_Return}; // goes on from a field to the next step, and after the last stores

    page("home", accueil());
    page("archived projects", accueil({[this] { m_touches.cliquer(*bouton(TexteListeProjets::voirArchives())); }}));
    page("menu of a project", accueil({[this] { cliquerLigne(grille<TFrameListeProjets>(), "Client", false); }}), menu);
    page("main menu", accueil({[this] { m_touches.cliquer(*m_atelier->barre, {20, 15}); }}));
    page("dashboard", tableauDeBord());
    page("home after a project", tableauDeBord({[this] {
             m_accueilLu = false;
             m_touches.cliquer(*m_atelier->TabOnglet->bt_nomProjet);
         }}));
    page("dashboard by its tab", tableauDeBord({[this] {
             m_atelier->TabOnglet->AjouterOnglet(1, Genre::POS, "analyse");
             m_atelier->TabOnglet->SelectionnerOnglet(1);
             m_atelier->MontrerContenu(TFormProjet::CHARGEMENT);
             m_touches.cliquer(*m_atelier->TabOnglet, QPoint(20, 55));
         }}));
    const auto fermer = [this] {
        m_accueilLu = m_atelier->projet().id != -1; // what lies beneath is read anew
        m_touches.cliquer(*croix());
    };
    page("dashboard after a popup",
         tableauDeBord({[this] { m_touches.cliquer(*m_atelier->TabOnglet->bt_optionProjet); }, fermer}));
    page("home after the wizard", assistant(TframeCreaProjet::CONTENU) + Etapes{fermer});
    page("home after the task window", accueil({[this] { m_touches.cliquer(*m_atelier->barre->bt_tache); }}));
    page("folded analyses", accueil({[this] { m_touches.cliquer(*bouton(TexteListeProjets::masquer())); }}));
    page("kinds of analysis",
         tableauDeBord({[this] { m_touches.cliquer(*trouver<TFrameProjetProfil>().BouttonPanelProfilsNOUVEAU); }}),
         menu);

    enum Entree { CONSULTER, EXECUTER, PARAMETRER, PLANIFIER, SUPPRIMER_RELEVE, SUPPRIMER };
    for (const Genre genre : {Genre::POS, Genre::LEAD, Genre::NOT, Genre::PRES, Genre::ANS}) {
        page("settings, " + codeProfil(genre), analyse(genre, PARAMETRER), formulaire);
        page("new analysis, " + codeProfil(genre), tableauDeBord({[=, this] { creerAnalyse(*m_atelier, genre); }}),
             formulaire);
    }
    page("schedule", analyse(Genre::POS, PLANIFIER), formulaire);
    page("reports", analyse(Genre::POS, SUPPRIMER_RELEVE));
    page("library of engines", analyse(Genre::LEAD, PARAMETRER) +
                                   Etapes{[this] { m_touches.cliquer(*bouton(TextesCadres::bt_affDispo())); }});
    for (int i = TframeCreaProjet::CONTENU; i <= TframeCreaProjet::EXECUTION; ++i)
        page(QString("wizard, page %1").arg(i), assistant(i),
             i == TframeCreaProjet::SITES ? formulaire : QList<Qt::Key>());
    for (const LignePageOptions &ligne : pagesOptions())
        page("options, " + ligne.titre(), options(ligne.titre()));

    page("groups of keywords", demander(ac_groupes));
    page("groups of pages", demander(ac_groupes) + Etapes{[this] {
                                m_touches.cliquer(trouver<BandeOnglets>(), TexteGroupes::groupesPages());
                            }});
    page("project's options", demander(ac_optionProjet));
    page("backup", demander(ac_sauvMaintenantKRV));
    page("restore", demander(ac_restaurerBase));
    page("clean-up", demander(ac_nettoyerMaintenant));
    page("export of a project", demander(ac_exporterPrj));
    page("export of this project", demander(ac_importerLePrj));
    page("import of a project", demander(ac_importerPrj));

    for (int i = 0; i < 3; ++i)
        page(QString("tasks, page %1").arg(i), taches(i));
    page("details of tasks", taches(0) + Etapes{[this] { m_touches.cliquer(*bouton(TexteTaches::voirDetails())); }});
    page("paused task", taches(0) + Etapes{[this] { m_touches.cliquer(*bouton(TexteTaches::pause())); }});
    page("incidents", taches(0) + Etapes{[this] { m_touches.cliquer(*bouton(TexteTaches::voirIncident())); }});
}

void TouchesApresClicTest::neChangentRien()
{
    QFETCH(Etapes, etapes);
    QFETCH(QList<Qt::Key>, sauf);
    const QStringList fautes = m_touches.essayer(etapes, sauf);
    QVERIFY2(fautes.isEmpty(), qPrintable('\n' + fautes.join('\n')));
}

int main(int argc, char **argv)
{
    const TApplicationKorvel application(argc, argv);
    TouchesApresClicTest test;
    return QTest::qExec(&test, argc, argv);
}

#include "TouchesApresClicTest.moc"
