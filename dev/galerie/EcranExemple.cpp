/*
 * Builds a demonstration result screen out of made-up tables and charts: a title, one content page
 * with ten views, and a page of filters. The constructor hands three containers to the zone
 * manager, fills them in that order and then shows the first view. Views are known by number, so
 * the order in which they are added is shared by the list of names, by montrerVue() and by the
 * calls that set up one view. The filters don't change the figures: a choice is only noted in the
 * gallery and shown by the filter's indicator.
 */
#include "EcranExemple.h"

#include "ExemplesGraphiques.h"
#include "Galerie.h"

#include "controls/GroupeRadio.h"
#include "controls/TLabelHTML.h"
#include "controls/TZeltoBTMultiple.h"
#include "controls/TZeltoBandeauMessage.h"
#include "controls/TZeltoButton.h"
#include "controls/TZeltoComboBox.h"
#include "controls/TZeltoTitreGraphique.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/TGraphiqueEcran.h"
#include "displaykit/tables/TableauResultats.h"
#include "pictures/TFormG.h"

#include <QCheckBox>
#include <QLabel>

namespace {

TZeltoBandeauMessage *creerBandeau(const QString &texte)
{
    auto *bandeau = new TZeltoBandeauMessage;
    bandeau->SetText(texte);
    return bandeau;
}

const QString aide = "Ce tableau montre l'évolution de chaque mot clé. <b>Cliquez sur une ligne</b> pour en voir le "
                     "détail, ou sur un en-tête pour trier les lignes.";

QWidget *creerBande(const QString &caption)
{
    // The button is a child of the strip, so it is deleted along with it.
    auto *bande = new QWidget;
    auto *copier = new TZeltoButton(caption, ztb_copier, bande);
    StylerBoutonCopier(copier);
    return bande;
}

QLabel *creerEntete(const QString &texte)
{
    auto *entete = new QLabel(texte);
    entete->setAlignment(Qt::AlignCenter);
    // Without this a label doesn't paint the background colour of its palette.
    entete->setAutoFillBackground(true);
    entete->setPalette(QPalette(QColor(0xC9D8EA)));
    entete->resize(100, 24);
    return entete;
}

QWidget *creerPanneau(int hauteur, const QString &texte)
{
    auto *panneau = new QWidget;
    panneau->resize(100, hauteur);
    auto *label = new QLabel(texte, panneau);
    label->adjustSize();
    // The text starts 4 pixels down, which leaves it 20 in a panel of 24. An empty text gives a
    // panel that only takes up height.
    label->move(30, 4);
    return panneau;
}

} // namespace

// The place of a name is the number that montrerVue() takes, from 0 to 9. The order must stay that
// of the calls in ajouterVues(); the first two entries are the same kind of view, with and without
// lines.
QStringList EcranExemple::vues()
{
    return {"TUneVueTableau",
            "TUneVueTableau sans lignes",
            "TUneVueGraph",
            "TUneVueTableauImpliqueGraphe",
            "TUneVueTableauImpliqueTab",
            "TUneVueGraphTableau",
            "TUneVueTableauGraphRep",
            "TUneVueTableauNbPos",
            "TUneVueTableauGraph",
            "TUneVueTableauImpliqueDoubleTabPage"};
}

EcranExemple::EcranExemple() : zone(new TGestionnairePositionnementZone(this))
{
    setAutoFillBackground(true);
    setPalette(QPalette(Qt::white));
    resize(1000, 560);
    // The three containers are children of the screen, which deletes them; the zone manager is
    // deleted by hand in the destructor.
    auto *haut = new QWidget(this), *filtre = new QWidget(this), *contenu = new QWidget(this);
    zone->initialiserZones(haut, filtre, contenu);

    TPanelHaut *titre = zone->ajouterPanelHaut(new QWidget);
    titre->ajouterTitre(new TZeltoTitreGraphique("Évolution des positions", ttg_rouge));
    titre->ajouterLabelHTML(new TLabelHTML("Positions sur <b>tous les moteurs</b>, pour <b>tous les mots clés</b>"));
    auto *bascule = new TZeltoBTMultiple({"Tableau", "Graphique"});
    bascule->SetItemIndex(0);
    titre->setBoutonDroit(bascule);

    ajouterVues(zone->ajouterPanelContenu(new QWidget));
    ajouterFiltres();
    // This comes last because view 0 and filter page 0 must have been added before they can be
    // shown.
    montrerVue(0);
}

EcranExemple::~EcranExemple()
{
    // The body of the destructor runs before QWidget deletes the children, so they all still exist
    // at this point.
    delete zone; // before the controls that it places
}

void EcranExemple::montrerVue(int vue)
{
    // The 0 is the content page, the only one that the constructor adds. The view isn't checked
    // here: the caller keeps it within vues().
    zone->afficherVue(0, vue);
    zone->afficherFiltre(0);
}

// Fills a table whose cells are computed from their row and column, and returns only its grid,
// which is what the views take. The column of keywords counts in "colonnes", so the default of 10
// gives it and nine columns of numbers. Zero lines is a valid request.
Grille *EcranExemple::creerTableau(int lignes, int colonnes)
{
    auto *tableau = new TableauResultats(zone, TableauSimple, true, zone);
    QList<ColonneTableau> liste{{.titre = "Mot clé",
                                 .cellule = [](int i) { return QString("mot clé %1").arg(i + 1); },
                                 .largeur = ColonneTableau::Reste}};
    for (int c = 1; c < colonnes; ++c)
        liste.append({.titre = QString("Col. %1").arg(c),
                      .cellule = [c](int i) { return celluleNombre(((i + 1) * 37 + c * 101) % 1500); },
                      .alignement = AlignerDroite});
    tableau->remplir(liste, lignes);
    return tableau->grille;
}

QWidget *EcranExemple::creerGraphique(int exemple)
{
    auto *graphique = new TGraphiqueEcran;
    // The number is a place in exemplesGraphiques() and isn't checked: 0 is "Positions", 7 is
    // "Pages indexées". The whole list is built at each call and one chart is copied out of it.
    graphique->modifier() = exemplesGraphiques()[exemple].graphique;
    return graphique;
}

// Adds the views in the order of vues(). A view put in the middle shifts the numbers of those
// after it, so the list of names and the view numbers 3, 4 and 9 passed to the zone below must
// follow.
void EcranExemple::ajouterVues(TUnPanelContenu *page)
{
    // A function and not one shared button, because a widget has a single parent and each view
    // needs its own.
    const auto copier = [] { return new TZeltoButton("Copier", ztb_copier); };

    TUneVueTableau *simple = page->ajouterVueTableau(
        {.grille = creerTableau(60), .bande = creerBande("Copier le tableau"), .bandeau = creerBandeau(aide)});
    simple->setPanneauIntermediaire(creerPanneau(30, "Un panneau entre le bandeau et le tableau"));

    Grille *vide = creerTableau(0);
    // A child hidden explicitly stays hidden when its parent is shown, so the empty grid doesn't
    // come back with the screen.
    vide->hide();
    page->ajouterVueTableau({.grille = vide, .bande = creerBande("Copier le tableau")})->setMessage("Aucune valeur");

    page->ajouterVueGraph(
        {.graphique = creerGraphique(0), .bande = creerBande("Copier le graphique"), .bandeau = creerBandeau(aide)});

    page->ajouterVueTableauImpliqueGraphe({.grille = creerTableau(12),
                                           .titre = new TLabelHTML("Pages indexées de <b>www.exemple.fr</b>"),
                                           .graphique = creerGraphique(7),
                                           .copier = copier()});
    // Page 0, view 3: the view just added.
    zone->selectionnerColonnes(0, 3, nullptr, 2, 4);

    TUneVueTableauImpliqueTab *lie = page->ajouterVueTableauImpliqueTab({.haut = creerPanneau(24, {}),
                                                                         .maitre = creerTableau(40),
                                                                         .titre = new TLabelHTML("Détail des liens"),
                                                                         .grille = creerTableau(30, 5),
                                                                         .copier = copier()});
    lie->setPanneauBas(creerPanneau(100, "Ce qui concerne la ligne choisie"));
    // The bound matches the four texts in the list. The headers are made without a parent and then
    // given to the view's zone, which owns them from there on.
    for (int i = 0; i < 4; ++i) {
        lie->entetes[i] = creerEntete(QStringList{"Groupe 1", "Groupe 2", "Groupe 3", "4"}[i]);
        lie->entetes[i]->setParent(lie->zone);
    }
    zone->selectionnerColonnes(0, 4, nullptr, 5, 6);

    TUneVueGraphTableau *dessus = page->ajouterVueGraphTableau({.bandeau = creerBandeau(aide),
                                                                .bandeauDuBas = creerBandeau("Un second bandeau."),
                                                                .grille = creerTableau(40),
                                                                .bandeTableau = creerBande("Copier le tableau"),
                                                                .graphique = creerGraphique(3),
                                                                .bandeGraphique = creerBande("Copier le graphique")});
    // Makes a new label at each call, as the two headers below can't share one.
    const auto image = [] {
        auto *label = new QLabel;
        label->setPixmap(QPixmap::fromImage(FormG().getImage(ii_icone_tableau)));
        return label;
    };
    dessus->setEnteteGraph(new QWidget, image(), new QLabel("Distance de la page d'accueil"));
    dessus->setEnteteTableau(new QWidget, image(), new QLabel("En chiffres"));

    page->ajouterVueTableauGraphRep({.bandeau = creerBandeau(aide),
                                     .entete = creerPanneau(24, "Répertoires de www.exemple.fr"),
                                     .grille = creerTableau(50, 3),
                                     .bandeTableau = creerBande("Copier le tableau"),
                                     .graphique = creerGraphique(2),
                                     .bandeGraphique = creerBande("Copier le graphique")});

    QLabel *entete = creerEntete("Nombre de positions");
    // The header spans the pixels from 200 to 600 across, so it stands over a part of the table's
    // columns.
    entete->setGeometry(200, 0, 400, 24);
    page->ajouterVueTableauNbPos({.entete = entete,
                                  .grille = creerTableau(50),
                                  .bande = creerBande("Copier le tableau"),
                                  .bandeau = creerBandeau(aide)});

    page->ajouterVueTableauGraph({.bandeau = creerBandeau(aide),
                                  .grille = creerTableau(40),
                                  .bandeTableau = creerBande("Copier le tableau"),
                                  .graphique = creerGraphique(1),
                                  .bandeGraphique = creerBande("Copier le graphique")});

    // The two grids differ in length, 30 lines and 3, so that both a long and a short page can be
    // seen. Each one has its own copy button.
    TUneVueTableauImpliqueDoubleTabPage *deux =
        page->ajouterVueTableauImpliqueDoubleTabPage({.maitre = creerTableau(30),
                                                      .grilles = {creerTableau(30, 4), creerTableau(3, 4)},
                                                      .copier = {copier(), copier()}});
    deux->setMessages("Rien dans la première page", "Rien dans la seconde page");
    zone->setDeuxGrilles(0, 9, true);
    zone->selectionnerColonnes(0, 9, nullptr, 2, 4);
}

void EcranExemple::ajouterFiltres()
{
    TUnPanelFiltre *page = zone->zoneFiltre()->AjouterPanel(new QWidget);
    // Index 0 is the choice that filters nothing, so the indicator is lit for any other. The
    // connections below copy this function and the pointers they use, since they run long after
    // this method has returned.
    const auto suivre = [](TUnFiltre *filtre, const QString &nom, int index) {
        noter(QString("%1 : choix %2").arg(nom).arg(index));
        filtre->AfficherIndicateur(index > 0);
    };

    auto *moteurs = new TZeltoComboBox;
    for (const char *nom : {"Tous les moteurs", "Moteur A (France)", "Moteur B", "Moteur C (Belgique)"})
        moteurs->AjouterItem(nom, moteurs->count());
    moteurs->SetIndex(0);
    TUnFiltre *parMoteur =
        page->AjouterFiltre({.titre = new QLabel("Moteur de recherche :"), .combo = moteurs, .aide = new QLabel});
    // The filter is the context of the connection, which therefore ends when the filter is
    // deleted. The first choice was set before connecting, so it isn't noted as a choice of the
    // user.
    connect(moteurs, &TZeltoComboBox::OnSelectionChange, parMoteur,
            [=] { suivre(parMoteur, "Moteur", moteurs->GetIndex()); });

    auto *mots = new TZeltoComboBox;
    for (const char *nom : {"Tous les mots clés", "Marques", "Produits"})
        mots->AjouterItem(nom, mots->count());
    TUnFiltre *parMot = page->AjouterFiltre({.titre = new QLabel("Mots clés :"), .combo = mots, .aide = new QLabel});
    parMot->SetAideCombo(new QLabel("Editer les groupes de mots clés"), ii_icone_filtreGroupe, new QLabel);
    // This filter starts on row 2, "Produits", to show one that is already in use when the screen
    // opens.
    parMot->SetItemIndex(2);
    connect(mots, &TZeltoComboBox::OnSelectionChange, parMot, [=] { suivre(parMot, "Mots clés", mots->GetIndex()); });

    auto *vue = new GroupeRadio({"Tous", "Par groupe de pages", "Par répertoire"});
    vue->SetItemIndex(0);
    TUnFiltre *parVue = page->AjouterFiltre({.titre = new QLabel("Type d'analyse"), .radio = vue});
    connect(vue, &GroupeRadio::OnClick, parVue, [=] { suivre(parVue, "Type", vue->ItemIndex()); });

    auto *perdus = new QCheckBox("Liens perdus seulement");
    TUnFiltre *parPerte = page->AjouterFiltre({.coche = perdus});
    // clicked is sent for the user's clicks and not when code sets the box. The state becomes
    // index 0 or 1, so a ticked box lights the indicator.
    connect(perdus, &QCheckBox::clicked, parPerte, [=](bool coche) { suivre(parPerte, "Perdus", coche); });

    zone->setTitreFiltre("Filtrer", 128, 450);
    // Row 3 of the engines is the last, "Moteur C (Belgique)". This must come after the filters
    // have been added.
    zone->setValeurFiltre(0, 0, 3);
}
