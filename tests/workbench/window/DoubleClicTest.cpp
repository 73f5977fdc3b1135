#include "workbench/window/TFormProjet.h"

#include "controls/TApplicationKorvel.h"
#include "controls/TLabelHTML.h"
#include "controls/TZeltoButton.h"
#include "displaykit/LibelleLien.h"
#include "displaykit/TCouverture.h"
#include "displaykit/TPilePopups.h"
#include "displaykit/tables/Grille.h"
#include "projects/TGestionDernierRapport.h"
#include "projects/example/ProjetExemple.h"
#include "tests/support/BaseDeTest.h"
#include "workbench/Atelier.h"
#include "workbench/TGestionActionTab.h"
#include "workbench/home/TFrameDernieresAnalyses.h"
#include "workbench/home/TFramePageAcProjets.h"
#include "workbench/options/pagesOptions.h"

#include <QLabel>
#include <QTest>

namespace {

struct Cible
{
    QPoint place;
    QString nom;
};

constexpr int OUVERTURE = 200, EFFET = 150; // ms, on a quiet machine
constexpr int LENT = 3;

} // namespace

// Many people double-click everything. On each button, link and row of the main window that does what a click does.
class DoubleClicTest : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase();
    void agitCommeUnClic_data();
    void agitCommeUnClic();
    void retireUneSeuleAnalyse();

private:
    using Page = std::function<void(TFormProjet &)>;
    // Opens the page in a new window, presses there at each of these moments, and calls `lire` when all is over. The
    // steps are timers, since a popup runs a loop of its own.
    void essayer(const Page &page, const QSize &taille, const QPoint &place, const QList<int> &moments,
                 const std::function<void(TFormProjet &)> &lire);
    QStringList effet(const Page &page, const QSize &taille, const QPoint &place, const QList<int> &moments);

    std::shared_ptr<BaseDeTest> base;
    int heure = 1000;
    int lenteur = LENT;
};

static const int HAUTEUR_ENTREE = 26;
static const QSize PETITE(1016, 715), GRANDE(1600, 900);

static QString texteDe(const QWidget *controle)
{
    if (const auto *bouton = qobject_cast<const TZeltoButton *>(controle))
        return bouton->Caption();
    if (const auto *bouton = qobject_cast<const QAbstractButton *>(controle))
        return bouton->text() + (bouton->isChecked() ? "+" : "");
    if (const auto *texte = qobject_cast<const TLabelHTML *>(controle))
        return texte->HTMLText();
    if (const auto *texte = qobject_cast<const QLabel *>(controle))
        return texte->text();
    if (const auto *grille = qobject_cast<const Grille *>(controle))
        return QString::number(grille->nombreLignes());
    return {};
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

// Whoever clicks on "Analyse de page" starts a program, which takes its time.
static bool estCommande(const QWidget *controle)
{
    const auto *bouton = qobject_cast<const QAbstractButton *>(controle);
    return qobject_cast<const LibelleLien *>(controle) ||
           (bouton && !bouton->isCheckable() && bouton->isEnabled() && texteDe(bouton) != "Analyse de page");
}

// The entries of an open menu; without one, buttons, links and the first row of each table.
static QList<Cible> lireCibles(const TFormProjet &fenetre)
{
    QList<Cible> cibles, menus;
    const auto ajouter = [&fenetre](QList<Cible> &liste, const QWidget *controle, const QPoint &point,
                                    const QString &nom) {
        const QPoint place = controle->mapTo(&fenetre, point);
        if (fenetre.childAt(place) == controle)
            liste.append({place, nom});
    };
    for (const QWidget *controle : fenetre.findChildren<QWidget *>()) {
        if (!controle->isVisible())
            continue;
        if (estCommande(controle))
            ajouter(cibles, controle, controle->rect().center(), texteDe(controle) + controle->accessibleName());
        const auto *grille = qobject_cast<const Grille *>(controle);
        // The cross of a latest analysis takes it away for good.
        const int reste = grille && qobject_cast<const TFrameDernieresAnalyses *>(grille->parent()) ? 1 : 0;
        for (int colonne = 0; grille && colonne <= grille->derniereColonneAffichee() - reste; ++colonne)
            if (grille->largeurColonne(colonne))
                ajouter(cibles, grille->viewport(), grille->rectangleCellule(colonne, 0).center(),
                        QString("%1, column %2").arg(grille->parent()->metaObject()->className()).arg(colonne));
        if (qobject_cast<const TGestionActionTab *>(controle))
            for (int y = HAUTEUR_ENTREE / 2; y < controle->height(); y += HAUTEUR_ENTREE)
                ajouter(menus, controle, {controle->width() / 2, y}, QString("entry %1").arg(y / HAUTEUR_ENTREE));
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

void DoubleClicTest::essayer(const Page &page, const QSize &taille, const QPoint &place, const QList<int> &moments,
                             const std::function<void(TFormProjet &)> &lire)
{
    TFormSlave lien(1);
    ControleMAJ maj;
    Atelier atelier(base, lien, maj);
    atelier.portModules = 0;
    atelier.params.SetParam("ETATAFFDERNANALYSE", "true", true); // the latest analyses are unfolded, as at first
    TFormProjet fenetre(atelier);
    fenetre.setMinimumSize(0, 0); // the screen of the tests is small
    fenetre.resize(taille);
    fenetre.show();
    QTRY_VERIFY(!fenetre.FramePageAcProjets1->projets().isEmpty());

    bool fini = false;
    QTimer::singleShot(0, &fenetre, [&] { page(fenetre); });
    for (const int moment : moments)
        QTimer::singleShot(lenteur * OUVERTURE + moment, &fenetre,
                           [&, moment] { presser(fenetre, place, heure + moment); });
    QTimer::singleShot(lenteur * (OUVERTURE + EFFET) + moments.value(moments.size() - 1), &fenetre, [&] {
        lire(fenetre);
        for (QWidget *autre : {QApplication::activePopupWidget(), QApplication::activeModalWidget()})
            if (autre)
                autre->close();
        TPilePopups::instance().fermerTout();
        fini = true;
    });
    while (!fini)
        QTest::qWait(20);
    heure += 10'000;
}

QStringList DoubleClicTest::effet(const Page &page, const QSize &taille, const QPoint &place, const QList<int> &moments)
{
    QStringList vus;
    essayer(page, taille, place, moments, [&](TFormProjet &) { vus = lireEcran(); });
    return vus;
}

void DoubleClicTest::initTestCase()
{
    TCouverture::utiliserFenetres(false); // without a window manager nobody stacks them
    base = std::make_shared<BaseDeTest>();
    creerProjetExemple(*base, "exemple");
    TGestionnaireParams(*base).SetParam(PARAM_STATISTIQUES, "NON", true);
    const int projet = Projet_Creer(*base, "un");
    for (int profil = 1; profil <= 4; ++profil)
        DernierRapport_Ajouter(*base, {projet, profil}, 1, "analyse", "POS", QDateTime::currentDateTime(), 0);
}

static void ouvrirMenu(const TFormProjet &fenetre)
{
    for (TGestionActionTab *menu : fenetre.findChildren<TGestionActionTab *>())
        if (menu->parentWidget()->isVisible())
            menu->Basculer(0, 0);
}

void DoubleClicTest::agitCommeUnClic_data()
{
    QTest::addColumn<Page>("page");
    QTest::newRow("home") << Page([](TFormProjet &) {});
    QTest::newRow("menu of a project") << Page([](TFormProjet &fenetre) { ouvrirMenu(fenetre); });
    QTest::newRow("menu of an analysis") << Page([this](TFormProjet &fenetre) {
        fenetre.OuvrirProjet(fenetre.FramePageAcProjets1->projets().first());
        QTimer::singleShot(lenteur * OUVERTURE / 2, &fenetre, [&fenetre] { ouvrirMenu(fenetre); });
    });
    QTest::newRow("dashboard") << Page(
        [](TFormProjet &fenetre) { fenetre.OuvrirProjet(fenetre.FramePageAcProjets1->projets().first()); });
    QTest::newRow("wizard") << Page([](TFormProjet &fenetre) { fenetre.CreerProjet(); });
    QTest::newRow("options") << Page([](TFormProjet &fenetre) { fenetre.OuvrirOptions(OPTIONS_SEARCH_CONSOLE); });
}

void DoubleClicTest::agitCommeUnClic()
{
    QFETCH(Page, page);
    int ecart = 0;
    for (const QSize &taille : {PETITE, GRANDE}) {
        QList<Cible> cibles;
        essayer(page, taille, {}, {}, [&](TFormProjet &fenetre) { cibles = lireCibles(fenetre); });
        QVERIFY(!cibles.isEmpty());
        for (const auto &[place, nom] : std::as_const(cibles)) {
            ecart = ecart == 20 ? 150 : ecart == 150 ? 350 : 20;
            // On a busy machine a page may come later than the look at it.
            bool pareil = false;
            for (lenteur = 1; !pareil && lenteur <= LENT; ++lenteur)
                pareil = effet(page, taille, place, {0, ecart}) == effet(page, taille, place, {0});
            lenteur = LENT;
            QVERIFY2(pareil, qPrintable(QString("%1, %2 ms").arg(nom).arg(ecart)));
        }
    }
}

// After the first press the cross of the next one has come under the mouse.
void DoubleClicTest::retireUneSeuleAnalyse()
{
    const auto grille = [](const TFormProjet &fenetre) {
        return fenetre.FramePageAcProjets1->findChild<TFrameDernieresAnalyses *>()->findChild<Grille *>();
    };
    const Page accueil = [](TFormProjet &) {};
    for (const int ecart : {20, 150, 350}) {
        int avant = 0, apres = 0;
        QPoint croix;
        essayer(accueil, PETITE, {}, {}, [&](TFormProjet &fenetre) {
            const Grille *g = grille(fenetre);
            avant = g->nombreLignes();
            croix = g->viewport()->mapTo(&fenetre, g->rectangleCellule(g->derniereColonneAffichee(), 0).center());
        });
        essayer(accueil, PETITE, croix, {0, ecart},
                [&](TFormProjet &fenetre) { apres = grille(fenetre)->nombreLignes(); });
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
