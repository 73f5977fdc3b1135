#include "modules/pageaudit/VueImages.h"

#include "controls/LibelleCoupe.h"
#include "controls/TLabelHTML.h"
#include "controls/TZeltoButton.h"
#include "controls/TextesAffichage.h"
#include "controls/ouvrirAdresse.h"
#include "displaykit/PanneauAttente.h"
#include "displaykit/zones/TUneVueTableauImpliqueTab.h"
#include "modules/pageaudit/elements.h"
#include "resources/texts/VariableTextAnap.h"
#include "resources/texts/screens/TextesPage.h"
#include "resources/texts/screens/TextesVues.h"
#include "runtime/text/ecritureAdresse.h"

#include <QFormLayout>

namespace {
constexpr struct
{
    FiltreImages filtre;
    QString (*titre)();
} COMPTES[] = {{FiltreImages::Toutes, textesSynthese::toutesImages},
               {FiltreImages::Differentes, textesSynthese::imagesDifferentes},
               {FiltreImages::AvecAlt, textesSynthese::avecAlt},
               {FiltreImages::SansAlt, textesSynthese::sansAlt},
               {FiltreImages::Grandes, textesSynthese::grandes},
               {FiltreImages::Petites, textesSynthese::petites}};

constexpr int Apercu = 0; // the key of the previews' column

QString texteDuPoids(const TInfoImageRec &image)
{
    if (!image.poids)
        return texteAbsent;
    return *image.poids > 0 ? textePoids(*image.poids) : TextesPage::imageEnErreur();
}

// Both are sorted as numbers.
Cellule cellulePoids(const TInfoImageRec &image)
{
    Cellule cellule = texteDuPoids(image);
    cellule.tri = image.poids ? QString::number(*image.poids) : texteAbsent;
    return cellule;
}

Cellule celluleTaille(const TInfoImageRec &image)
{
    if (!image.taille.isValid())
        return texteAbsent;
    Cellule cellule = GrouperParTrois(QString::number(image.pixels())) + " px";
    cellule.tri = QString::number(image.pixels());
    return cellule;
}
} // namespace

VueImages::VueImages(EcranVues &ecran, TGestionAnaPages &pages)
    : VueListe(ecran, "VueImages",
               {.titre = TextesPage::analyseImages(),
                .titreListe = TextesPage::imagesDansLaPage(),
                .listeVide = textesChoixURL::aucuneImage()}),
      m_pages(pages)
{
    pn_imgRecup = creerAttente();
    INFO_ContenuImg = creerInfo();
    m_vue->setPanneauBas(INFO_ContenuImg);

    m_liste.grille->setHauteurDefaut(42);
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
    QList<ComptePages> comptes;
    for (const auto &[filtre, titre] : COMPTES)
        comptes.append({titre(), {images->nombre(filtre)}});
    const std::vector<TInfoImageRec> trouvees = images->listeImages(COMPTES[compteChoisi()].filtre);
    const QList<TInfoImageRec> liste(trouvees.begin(), trouvees.end());
    afficherInfoImage(nullptr);
    INFO_ContenuImg->setVisible(!liste.empty());
    const auto nom = [=](int i) {
        return CustomCellDraw(abreger(adresseLisible(liste[i].nomFichier())), CelluleTexteDecale);
    };
    const auto alt = [=](int i) { return CustomCellDraw(abreger(liste[i].alt.simplified()), CelluleTexteCourt); };
    remplir(comptes,
            {{.titre = textesImages::position(),
              .cellule = [](int i) { return celluleNombre(i + 1); },
              .largeur = 70,
              .alignement = AlignerCentre},
             {.titre = textesImages::apercu(),
              .cellule = [](int) { return CustomCellDraw({}, CelluleReserve); },
              .largeur = 100,
              .cle = Apercu},
             {.titre = textesImages::nom(),
              .cellule = nom,
              .largeur = ColonneTableau::Partagee,
              .clic = [=](int i) { ouvrirAdresse(liste[i].adresse()); },
              .signe = ColonneTableau::LoupeToujours},
             {.titre = textesImages::poids(),
              .cellule = [=](int i) { return cellulePoids(liste[i]); },
              .largeur = 100,
              .alignement = AlignerDroite},
             {.titre = textesImages::taille(),
              .cellule = [=](int i) { return celluleTaille(liste[i]); },
              .largeur = 100,
              .alignement = AlignerDroite,
              .ordre = Qt::DescendingOrder},
             {.titre = textesImages::alt(), .cellule = alt, .largeur = ColonneTableau::Partagee}},
            liste.size(), {.clic = [=, this](int i) { afficherInfoImage(&liste[i]); }});
    for (int i = 0; i < liste.size(); ++i)
        if (!liste[i].apercu.isNull())
            m_liste.grille->setImage(m_liste.colonne(Apercu), m_liste.ligneDeGrille(i),
                                     QPixmap::fromImage(liste[i].apercu));
}

void VueImages::afficherInfoImage(const TInfoImageRec *image)
{
    m_nom->setText(image ? abreger(adresseLisible(image->nomFichier())) : texteAbsent);
    m_poids->setText(image ? texteDuPoids(*image) : texteAbsent);
    m_alt->setText(image ? abreger(image->alt.simplified()) : texteAbsent);
    m_url->SetHTMLText(
        image ? QString("<a href=\"%1\">%2</a>")
                    .arg(image->adresse().toHtmlEscaped(), abreger(adresseLisible(image->adresse())).toHtmlEscaped())
              : texteAbsent);
}
