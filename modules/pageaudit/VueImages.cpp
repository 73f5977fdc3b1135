#include "modules/pageaudit/VueImages.h"

#include "controls/LibelleCoupe.h"
#include "controls/TLabelHTML.h"
#include "controls/TZeltoButton.h"
#include "controls/TextesAffichage.h"
#include "controls/ouvrirAdresse.h"
#include "displaykit/PanneauAttente.h"
#include "displaykit/tables/TGestionnaireTableau.h"
#include "displaykit/zones/TUneVueTableauImpliqueTab.h"
#include "modules/pageaudit/elements.h"
#include "resources/texts/VariableTextAnap.h"
#include "resources/texts/screens/TextesPage.h"
#include "resources/texts/screens/TextesVues.h"

#include <QFormLayout>

namespace {
enum Colonne { Position, Apercu, Nom, Poids, Taille, Alt };
constexpr FiltreImages COMPTES[] = {FiltreImages::Toutes,  FiltreImages::Differentes, FiltreImages::AvecAlt,
                                    FiltreImages::SansAlt, FiltreImages::Grandes,     FiltreImages::Petites};

QString texteDuPoids(const TInfoImageRec &image)
{
    if (!image.poids)
        return texteAbsent;
    return *image.poids > 0 ? textePoids(*image.poids) : TextesPage::imageEnErreur();
}

QString texteDeLaTaille(const TInfoImageRec &image)
{
    return image.taille.isValid() ? GrouperParTrois(QString::number(image.pixels())) + " px" : texteAbsent;
}
} // namespace

VueImages::VueImages(EcranVues &ecran, TGestionAnaPages &pages)
    : VueListe(
          ecran, "VueImages",
          {.titre = TextesPage::analyseImages(),
           .comptes = {textesSynthese::toutesImages(), textesSynthese::imagesDifferentes(), textesSynthese::avecAlt(),
                       textesSynthese::sansAlt(), textesSynthese::grandes(), textesSynthese::petites()},
           .titreListe = TextesPage::imagesDansLaPage(),
           .colonnes = {textesImages::position(), textesImages::apercu(), textesImages::nom(), textesImages::poids(),
                        textesImages::taille(), textesImages::alt()},
           .listeVide = textesChoixURL::aucuneImage()}),
      m_pages(pages)
{
    pn_imgRecup = creerAttente();
    INFO_ContenuImg = creerInfo();
    m_vue->setPanneauBas(INFO_ContenuImg);

    m_liste->setHauteurDefaut(42);
    m_liste->setCellule([this](int colonne, int ligne) { return cellule(colonne, ligne); });
    m_liste->trier(Taille, true);
    for (const Colonne colonne : {Apercu, Poids, Taille})
        m_tableau->AjouterColonneLargeurFixe(colonne, 100);
    for (const Colonne colonne : {Poids, Taille})
        m_tableau->AjouterAlignement(colonne, AlignerDroite);
    m_tableau->AjouterColonneRepartie(Nom);
    m_tableau->AjouterColonneRepartie(Alt);
    m_tableau->SetColonnesMarquees(Position, Alt);
    m_tableau->AjouterColonneValeurNulle(Nom);
    m_tableau->AccepterValeurNulle();
    connect(m_liste, &Grille::clic, this, &VueImages::cliquer);
    connect(&pages, &TGestionAnaPages::imagesTerminees, this, [this](const QString &url) {
        if (prete() && url == page().url())
            remplirSansTravail();
    });
}

// Where the tables stand otherwise.
QWidget *VueImages::creerAttente()
{
    auto *cercle = new PanneauAttente(TextesVues::recuperation());
    cercle->setFixedHeight(60);
    auto *stopper = new TZeltoButton(TextesPage::stopper(), ztb_rapide);
    stopper->setObjectName("bt_ImgStopRecup");
    connect(stopper, &TZeltoButton::clicked, this, [this] { m_pages.arreterImages(page().url()); });

    auto *panneau = new QWidget;
    auto *colonne = new QVBoxLayout(panneau);
    colonne->setContentsMargins(0, 0, 0, 0);
    colonne->addWidget(cercle);
    auto *rangee = new QHBoxLayout;
    rangee->addSpacing(26); // under the circle
    rangee->addWidget(stopper, 0, Qt::AlignLeft);
    colonne->addLayout(rangee);
    auto *disposition = new QVBoxLayout(m_vue->zone);
    disposition->setContentsMargins(0, 50, 0, 0);
    disposition->addWidget(panneau, 0, Qt::AlignTop);
    return panneau;
}

QWidget *VueImages::creerInfo()
{
    auto *panneau = new QWidget;
    panneau->setFixedHeight(95);
    m_nom = new LibelleCoupe(panneau);
    m_url = new TLabelHTML(panneau);
    m_poids = new LibelleCoupe(panneau);
    m_alt = new LibelleCoupe(panneau);
    m_url->setFixedHeight(m_nom->fontMetrics().height() + 1);
    m_url->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
    connect(m_url, &TLabelHTML::OnAnchorClick, this, &ouvrirAdresse);

    auto *formulaire = new QFormLayout(panneau);
    formulaire->setContentsMargins(30, 14, 10, 4);
    formulaire->setHorizontalSpacing(35);
    formulaire->setVerticalSpacing(4);
    formulaire->addRow(TextesPage::imageNom(), m_nom);
    formulaire->addRow(textesChoixURL::url(), m_url);
    formulaire->addRow(TextesPage::imagePoids(), m_poids);
    formulaire->addRow(TextesPage::imageAlt(), m_alt);
    return panneau;
}

void VueImages::remplirSansTravail()
{
    const TGestionAnaPages::Images images = m_pages.getImages(page().url());
    pn_imgRecup->setVisible(!images);
    montrerTableaux(bool(images));
    if (!images)
        return;

    titrerListe(images->echec.isEmpty() ? TextesPage::imagesDansLaPage()
                                        : remplirHTML(TextesPage::imagesNonRecuperees(), {{"CAUSE", images->echec}}));
    QList<int> comptes;
    for (const FiltreImages filtre : COMPTES)
        comptes += images->nombre(filtre);
    m_images = images->listeImages(COMPTES[compteChoisi()]);
    afficherInfoImage(nullptr);
    INFO_ContenuImg->setVisible(!m_images.empty());
    // Weights and sizes stand in the grid as numbers, by which it sorts.
    remplir(comptes, int(m_images.size()), [this](int i) -> QStringList {
        const TInfoImageRec &image = m_images[i];
        return {QString::number(i + 1),
                {},
                abreger(image.nomFichier()),
                image.poids ? QString::number(*image.poids) : texteAbsent,
                image.taille.isValid() ? QString::number(image.pixels()) : texteAbsent,
                abreger(image.alt.simplified())};
    });
    for (int i = 0; i < std::ssize(m_images); ++i)
        if (!m_images[i].apercu.isNull())
            m_liste->setImage(Apercu, i + 1, QPixmap::fromImage(m_images[i].apercu));
}

QString VueImages::texteCopie(int colonne, int ligne) const
{
    if (ligne > 0 && colonne == Poids)
        return texteDuPoids(m_images[ligne - 1]);
    if (ligne > 0 && colonne == Taille)
        return texteDeLaTaille(m_images[ligne - 1]);
    return m_liste->texte(colonne, ligne);
}

Cellule VueImages::cellule(int colonne, int ligne) const
{
    static constexpr GenreCellule GENRES[] = {CelluleNombre, CelluleReserve, CelluleTexteDecale,
                                              CelluleTexte,  CelluleTexte,   CelluleTexteCourt};
    return CustomCellDraw(texteCopie(colonne, ligne), GENRES[colonne]);
}

void VueImages::cliquer(int colonne, int ligne)
{
    if (ligne < 1)
        return;
    if (colonne == Nom)
        ouvrirAdresse(m_images[ligne - 1].adresse());
    else
        afficherInfoImage(&m_images[ligne - 1]);
}

void VueImages::afficherInfoImage(const TInfoImageRec *image)
{
    m_nom->setText(image ? abreger(image->nomFichier()) : texteAbsent);
    m_poids->setText(image ? texteDuPoids(*image) : texteAbsent);
    m_alt->setText(image ? abreger(image->alt.simplified()) : texteAbsent);
    m_url->SetHTMLText(image ? QString("<a href=\"%1\">%1</a>").arg(abreger(image->adresse()).toHtmlEscaped())
                             : texteAbsent);
}
