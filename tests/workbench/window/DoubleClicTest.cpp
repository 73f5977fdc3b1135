#include "controls/TApplicationKorvel.h"
#include "controls/TZeltoButton.h"
#include "displaykit/LibelleLien.h"
#include "displaykit/TCouverture.h"
#include "displaykit/TPilePopups.h"
#include "displaykit/tables/Grille.h"
#include "platform/ServeurBase.h"
#include "projects/TGestionDernierRapport.h"
#include "projects/example/ProjetExemple.h"
#include "taskserver/taskwindow/TFormGestiondesTaches.h"
#include "tests/support/screens/TouchesApresClic.h"
#include "tests/workbench/window/FenetreAtelier.h"
#include "workbench/TGestionActionTab.h"
#include "workbench/analyses/TFrameProjetProfil.h"
#include "workbench/analyses/TpopupParametrageAnalyse.h"
#include "workbench/analyses/actionsAnalyse.h"
#include "workbench/home/TFrameDernieresAnalyses.h"
#include "workbench/home/TFrameListeProjets.h"
#include "workbench/options/pagesOptions.h"
#include "workbench/project/TSlaveInfo.h"
#include "workbench/project/TTabOnglet.h"
#include "workbench/setup/GrilleMoteurs.h"
#include "workbench/wizard/PageContenu.h"
#include "workbench/wizard/TframeCreaProjet.h"

#include <QTest>
#include <QThreadPool>

namespace {

struct Cible
{
    QPoint place;
    QString nom;
    QPoint pareil; // a click there does what a double click does here
};

// How a page is reached, in a window of its own. Each step waits until the one before has done its work.
struct Page
{
    std::function<std::unique_ptr<QWidget>()> fenetre;
    QList<std::function<void(QWidget &)>> etapes;
    const char *cadre = "QWidget"; // class of the widget in which everything is tried
};

} // namespace

// Many people double-click everything. On each button, link and row of the main window and of the task window that does
// what a click does.
class DoubleClicTest : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase();
    void cleanupTestCase();
    void agitCommeUnClic_data();
    void agitCommeUnClic();
    void retireUneSeuleAnalyse();

private:
    Page atelier(const QList<std::function<void(TFormProjet &)>> &etapes, const char *cadre = "QWidget") const;
    Page taches();
    // Opens the page, presses there at each of these moments, and calls `lire` when all is over. The steps are timers,
    // since a popup runs a loop of its own.
    void essayer(const Page &page, const QSize &taille, const QPoint &place, const QList<int> &moments,
                 const std::function<void(QWidget &)> &lire);
    QStringList effet(const Page &page, const QSize &taille, const QPoint &place, const QList<int> &moments);

    std::shared_ptr<BaseDeTest> base;
    QStringList demandes; // what the task window has asked of the queue
    int heure = 1000;
    const bool serveurEnMarche = ServeurBase().enMarche();
};

static const int HAUTEUR_ENTREE = 26;
static const QPoint DANS_NOM(50, 14); // of a project or an analysis, in its cell
static const QSize PETITE(1016, 715), GRANDE(1600, 900);

// The rows of a table say how long ago something was, which differs from one try to the next.
static QString texteDe(const QWidget *controle)
{
    const auto *grille = qobject_cast<const Grille *>(controle);
    return grille ? QString::number(grille->nombreLignes()) : TouchesApresClic::lire(controle);
}

static QStringList lireEcran()
{
    QStringList textes;
    for (const QWidget *controle : QApplication::allWidgets())
        if (controle->isVisible())
            textes << QString(controle->metaObject()->className()) + ' ' + texteDe(controle);
    textes.sort();
    return textes;
}

// Its program gives it a tab, and then its window: the loading panel shows in between.
static bool demarreUnModule(const QWidget *fenetre)
{
    return std::ranges::any_of(fenetre->findChildren<TSlaveInfo *>(),
                               [](const TSlaveInfo *module) { return module->etat == TSlaveInfo::Demarrage; });
}

// Calls it once no job runs, no module starts and the screen stands still.
static void quandCalme(QWidget *fenetre, const std::function<void()> &suite, const QStringList &avant = {},
                       int calmes = 0)
{
    constexpr int PAS = 20, ASSEZ = 3; // longer than what waits for a repainted screen
    QTimer::singleShot(PAS, fenetre, [=] {
        const QStringList vu = lireEcran();
        const bool travaille = std::ranges::any_of(qApp->findChildren<QThreadPool *>(),
                                                   [](const QThreadPool *p) { return p->activeThreadCount() > 0; });
        if (travaille || demarreUnModule(fenetre) || vu != avant)
            quandCalme(fenetre, suite, vu);
        else if (calmes < ASSEZ)
            quandCalme(fenetre, suite, vu, calmes + 1);
        else
            suite();
    });
}

// Whoever clicks on "Analyse de page" starts a program, which takes its time.
static bool estCommande(const QWidget *controle)
{
    const auto *bouton = qobject_cast<const QAbstractButton *>(controle);
    const auto *lien = qobject_cast<const LibelleLien *>(controle);
    return (lien && lien->focusPolicy() != Qt::NoFocus) || // else it is the text of a box
           (bouton && !bouton->isCheckable() && bouton->isEnabled() && texteDe(bouton) != "Analyse de page");
}

// Where a click does what a double click on this cell is for: a project and an analysis open as by their name, an
// engine goes to the other list as by its arrow.
static QPoint placePareille(const Grille &grille, int colonne, int ligne)
{
    const QWidget *liste = grille.parentWidget();
    if (ligne > 0 && qobject_cast<const GrilleMoteurs *>(liste))
        return grille.rectangleCellule(0, ligne).center();
    const bool prochaine = colonne == grille.derniereColonneAffichee(); // the next run is a button
    if (ligne > 0 && (qobject_cast<const TFrameListeProjets *>(liste) ||
                      (qobject_cast<const TFrameProjetProfil *>(liste) && !prochaine)))
        return grille.rectangleCellule(0, ligne).topLeft() + DANS_NOM;
    return grille.rectangleCellule(colonne, ligne).center();
}

// The entries of an open menu; without one, buttons, links, and the titles and the first row of each table. They lie
// within a widget of the class `cadre`.
static QList<Cible> lireCibles(const QWidget &fenetre, const char *cadre)
{
    QList<Cible> cibles, menus;
    const auto dedans = [cadre](const QWidget *controle) {
        while (controle && !controle->inherits(cadre))
            controle = controle->parentWidget();
        return controle != nullptr;
    };
    const auto ajouter = [&](QList<Cible> &liste, const QWidget *controle, const QPoint &point, const QString &nom,
                             const QPoint &pareil) {
        const QPoint place = controle->mapTo(&fenetre, point);
        if (fenetre.childAt(place) == controle && dedans(controle))
            liste.append({place, nom, controle->mapTo(&fenetre, pareil)});
    };
    for (const QWidget *controle : fenetre.findChildren<QWidget *>()) {
        if (!controle->isVisible())
            continue;
        const QPoint milieu = controle->rect().center();
        if (estCommande(controle))
            ajouter(cibles, controle, milieu, texteDe(controle) + controle->accessibleName(), milieu);
        const auto *grille = qobject_cast<const Grille *>(controle);
        // The cross of a latest analysis takes it away for good.
        const int reste = grille && qobject_cast<const TFrameDernieresAnalyses *>(grille->parent()) ? 1 : 0;
        for (int ligne = 0; grille && ligne <= std::min(grille->lignesFixes(), grille->nombreLignes() - 1); ++ligne)
            for (int colonne = 0; colonne <= grille->derniereColonneAffichee() - reste; ++colonne)
                if (grille->largeurColonne(colonne))
                    ajouter(cibles, grille->viewport(), grille->rectangleCellule(colonne, ligne).center(),
                            QString("%1, row %2, column %3")
                                .arg(grille->parent()->metaObject()->className())
                                .arg(ligne)
                                .arg(colonne),
                            placePareille(*grille, colonne, ligne));
        if (qobject_cast<const TGestionActionTab *>(controle))
            for (int y = HAUTEUR_ENTREE / 2; y < controle->height(); y += HAUTEUR_ENTREE)
                ajouter(menus, controle, {milieu.x(), y}, QString("entry %1").arg(y / HAUTEUR_ENTREE), {milieu.x(), y});
    }
    return menus.isEmpty() ? cibles : menus;
}

static void presser(const QWidget &fenetre, const QPoint &place, int heure)
{
    QWindow *cible = fenetre.windowHandle();
    for (const auto &[genre, boutons] : {std::pair(QEvent::MouseButtonPress, Qt::MouseButtons(Qt::LeftButton)),
                                         {QEvent::MouseButtonRelease, Qt::MouseButtons()}})
        qt_handleMouseEvent(cible, place, cible->mapToGlobal(place), boutons, Qt::LeftButton, genre, {}, heure);
}

Page DoubleClicTest::atelier(const QList<std::function<void(TFormProjet &)>> &etapes, const char *cadre) const
{
    Page page{[this] {
                  auto fenetre = std::make_unique<FenetreAtelier>(base);
                  fenetre->setMinimumSize(0, 0); // the screen of the tests is small
                  if (!QTest::qWaitFor([&] { return !fenetre->FramePageAcProjets1->projets().isEmpty(); }, 30'000))
                      qFatal("The projects aren't read");
                  return fenetre;
              },
              {},
              cadre};
    for (const auto &etape : etapes)
        page.etapes << [etape](QWidget &fenetre) { etape(dynamic_cast<TFormProjet &>(fenetre)); };
    return page;
}

void DoubleClicTest::essayer(const Page &page, const QSize &taille, const QPoint &place, const QList<int> &moments,
                             const std::function<void(QWidget &)> &lire)
{
    const std::unique_ptr<QWidget> fenetre = page.fenetre();
    fenetre->resize(taille);
    fenetre->show();

    bool fini = false;
    const auto finir = [&] {
        lire(*fenetre);
        for (QWidget *autre : {QApplication::activePopupWidget(), QApplication::activeModalWidget()})
            if (autre)
                autre->close();
        for (TpopUpModelGenerique *popup : fenetre->findChildren<TpopUpModelGenerique *>())
            popup->OnDemandeFermeture = {}; // the options would ask
        TPilePopups::instance().fermerTout();
        fini = true;
    };
    const auto appuyer = [&] {
        for (const int moment : moments)
            QTimer::singleShot(moment, fenetre.get(), [&, moment] { presser(*fenetre, place, heure + moment); });
        QTimer::singleShot(moments.value(moments.size() - 1), fenetre.get(), [&] { quandCalme(fenetre.get(), finir); });
    };
    const std::function<void(int)> avancer = [&](int etape) {
        if (etape == page.etapes.size())
            return appuyer();
        quandCalme(fenetre.get(), [&, etape] { avancer(etape + 1); });
        page.etapes[etape](*fenetre);
    };
    QTimer::singleShot(0, fenetre.get(), [&] { avancer(0); });
    while (!fini)
        QTest::qWait(5);
    heure += 10'000;
}

QStringList DoubleClicTest::effet(const Page &page, const QSize &taille, const QPoint &place, const QList<int> &moments)
{
    QStringList vus;
    demandes.clear();
    essayer(page, taille, place, moments, [&](QWidget &) { vus = lireEcran(); });
    return vus + demandes;
}

void DoubleClicTest::initTestCase()
{
    TCouverture::utiliserFenetres(false); // without a window manager nobody stacks them
    base = std::make_shared<BaseDeTest>();
    creerProjetExemple(*base, "exemple");
    TGestionnaireParams(*base).SetParam(PARAM_STATISTIQUES, "NON", true);
    const int projet = Projet_Creer(*base, "un");
    // More than are shown: one that is removed gives its place to the next.
    for (int profil = 1; profil <= 8; ++profil)
        DernierRapport_Ajouter(*base, {projet, profil}, 1, "analyse", "POS", QDateTime::currentDateTime(), 0);
}

// The programs of the analyses that were opened have started the suite's own server.
void DoubleClicTest::cleanupTestCase()
{
    if (!serveurEnMarche)
        QVERIFY(ServeurBase().arreter());
}

static void ouvrirMenu(const TFormProjet &fenetre)
{
    for (TGestionActionTab *menu : fenetre.findChildren<TGestionActionTab *>())
        if (menu->parentWidget()->isVisible())
            menu->Basculer(0, 1); // under its titles
}

static void ouvrirProjet(TFormProjet &fenetre, bool exemple)
{
    for (const TUnProjet &projet : fenetre.FramePageAcProjets1->projets())
        if ((projet.id == PROJET_EXEMPLE) == exemple)
            return fenetre.OuvrirProjet(projet);
}

Page DoubleClicTest::taches()
{
    return {[this] {
                const auto empiler = [this](const TPileActionRetour &action) {
                    demandes << QString("%1 %2").arg(action.genre).arg(action.ids.profil);
                };
                auto fenetre =
                    std::make_unique<TFormGestiondesTaches>(TFormGestiondesTaches::Services{empiler, [] {}, base});
                fenetre->Afficher();
                fenetre->montrerListes(tachesEssai());
                return fenetre;
            },
            {}};
}

void DoubleClicTest::agitCommeUnClic_data()
{
    const auto tableauDeBord = [](TFormProjet &fenetre) { ouvrirProjet(fenetre, true); };
    const auto assistant = [](TFormProjet &fenetre) { fenetre.CreerProjet(); };
    QTest::addColumn<Page>("page");
    QTest::newRow("home") << atelier({});
    QTest::newRow("menu of an analysis") << atelier({tableauDeBord, ouvrirMenu});
    QTest::newRow("dashboard") << atelier({tableauDeBord}, "QStackedWidget"); // below the bar, which stays
    QTest::newRow("wizard") << atelier({assistant});
    // "Next" becomes "create" there.
    QTest::newRow("wizard, before its summary") << atelier({assistant, [](TFormProjet &fenetre) {
                                                                auto *cadre = fenetre.findChild<TframeCreaProjet *>();
                                                                cadre->page1->ed_etp1_nomProjet->setText("nouveau");
                                                                cadre->page1->Choisir({Genre::ANS});
                                                                cadre->AllerEtape(TframeCreaProjet::SITES);
                                                            }});
    QTest::newRow("new analysis, before its schedule")
        << atelier({[](TFormProjet &fenetre) { ouvrirProjet(fenetre, false); },
                    [](TFormProjet &fenetre) { creerAnalyse(fenetre, Genre::LEAD); },
                    [](TFormProjet &fenetre) {
                        auto *popup = fenetre.findChild<TpopupParametrageAnalyse *>();
                        popup->ed_nomProjet->setText("nouvelle");
                        popup->FrameORMCVJX1->proposerMotsCles({"alpha"});
                    }},
                   "TpopupParametrageAnalyse");
    for (const LignePageOptions &ligne : pagesOptions())
        if (ligne.numero != OPTIONS_SOURCES_EXTERNES) // check boxes alone
            QTest::newRow(qPrintable("options, " + ligne.titre()))
                << atelier({[numero = ligne.numero](TFormProjet &fenetre) { fenetre.OuvrirOptions(numero); }},
                           ligne.numero == pagesOptions().front().numero ? "QWidget" : "PageOptions");
    QTest::newRow("task window") << taches();
}

void DoubleClicTest::agitCommeUnClic()
{
    QFETCH(Page, page);
    int ecart = 0;
    for (const QSize &taille : {PETITE, GRANDE}) {
        QList<Cible> cibles;
        bool popup = false; // it has a size of its own
        essayer(page, taille, {}, {}, [&](QWidget &fenetre) {
            cibles = lireCibles(fenetre, page.cadre);
            popup = !TPilePopups::instance().vide();
        });
        QVERIFY(!cibles.isEmpty());
        for (const auto &[place, nom, simple] : std::as_const(cibles)) {
            ecart = ecart == 20 ? 150 : ecart == 150 ? 350 : 20;
            // What a server answers may come after the look at it.
            bool pareil = false;
            for (int essai = 0; !pareil && essai < 3; ++essai)
                pareil = effet(page, taille, place, {0, ecart}) == effet(page, taille, simple, {0});
            QVERIFY2(pareil, qPrintable(QString("%1, %2 ms").arg(nom).arg(ecart)));
        }
        if (popup)
            break;
    }
}

// After the first press the cross of the next one has come under the mouse.
void DoubleClicTest::retireUneSeuleAnalyse()
{
    const auto grille = [](const QWidget &fenetre) {
        return fenetre.findChild<TFrameDernieresAnalyses *>()->findChild<Grille *>();
    };
    const Page accueil = atelier({});
    for (const int ecart : {20, 150, 350}) {
        int avant = 0, apres = 0;
        QPoint croix;
        essayer(accueil, PETITE, {}, {}, [&](QWidget &fenetre) {
            const Grille *g = grille(fenetre);
            avant = g->nombreLignes();
            croix = g->viewport()->mapTo(&fenetre, g->rectangleCellule(g->derniereColonneAffichee(), 0).center());
        });
        essayer(accueil, PETITE, croix, {0, ecart}, [&](QWidget &fenetre) { apres = grille(fenetre)->nombreLignes(); });
        QVERIFY(avant > 1);
        QCOMPARE(apres, avant - 1);
    }
}

int main(int argc, char **argv)
{
    const TApplicationKorvel application(argc, argv);
    DoubleClicTest test;
    return QTest::qExec(&test, argc, argv);
}

#include "DoubleClicTest.moc"
