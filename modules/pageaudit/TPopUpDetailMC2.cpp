#include "modules/pageaudit/TPopUpDetailMC2.h"

#include "charts/UGraphGenerique.h"
#include "controls/LibelleCoupe.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "controls/UZeltoCommun.h"
#include "displaykit/TGraphiqueEcran.h"
#include "modules/pageaudit/elements.h"
#include "pictures/TIndexImages.h"
#include "resources/texts/VariableTextAnap.h"
#include "resources/texts/screens/TextesPage.h"
#include "runtime/text/ecritureAdresse.h"

#include <QGridLayout>

struct Mesure
{
    double nombre;
    QString texte;
};

// Weight, weighted density, occurrences, density.
static std::array<Mesure, 4> mesuresDe(const ValeursMotCle &mot)
{
    return {{{double(mot.poids), QString::number(mot.poids)},
             {mot.densitePonderee, mot.texteDensitePonderee()},
             {double(mot.occurrences), QString::number(mot.occurrences)},
             {mot.densite, mot.texteDensite()}}};
}

// A bar for each page, URL 1 at the top.
static TGraphique comparer(const QList<ValeursMotCle> &valeurs, int mesure)
{
    TGraphique graphique;
    InitialiserGraphique(graphique);
    graphique.marges = {0, 0, 0, 0};
    TSerie *serie = CreerSeries(graphique, 1, gs_barresHorizontales, 2);
    serie->marques.visibles = true;
    double maximum = 0;
    for (int page = 0; page < valeurs.size(); ++page) {
        const auto [nombre, texte] = mesuresDe(valeurs[page])[mesure];
        maximum = std::max(maximum, nombre);
        serie->ajouter(-page, nombre, page == 0 ? textesDetailMC::url1() : textesDetailMC::url2(),
                       couleurDeLaPage(page));
        serie->points.last().marque = TMarque{texte, {}, {}};
    }
    graphique.axe(c_gauche).grille = false;
    graphique.axe(c_bas).visible = false;
    graphique.axe(c_bas).borner(0, maximum > 0 ? 1.3 * maximum : 1);
    return graphique;
}

TPopUpDetailMC2::TPopUpDetailMC2(QWidget *proprietaire)
    : TpopUpModelGenerique(proprietaire), graph_detailMCRep(new TGraphiqueEcran),
      m_sansRepartition(new QLabel(TextesPage::repartitionDesactivee()))
{
    auto *contenu = new QWidget;
    StylerPanneau(contenu, FondBlanc);
    auto *adresses = new QHBoxLayout;
    for (LibelleCoupe *&url : m_urls) {
        url = new LibelleCoupe(contenu);
        url->setFont(PoliceArial(15));
        adresses->addWidget(url, 1);
    }

    // Two by two: title, value, chart.
    const QStringList titres{TextesPage::detailPoids(), TextesPage::detailDensitePonderee(),
                             TextesPage::detailOccurrences(), TextesPage::detailDensite()};
    auto *mesures = new QGridLayout;
    mesures->setHorizontalSpacing(12);
    for (int i = 0; i < titres.size(); ++i) {
        auto *titre = new QLabel(titres[i]);
        titre->setFont(PoliceArial(12));
        m_mesures[i] = {new QLabel, new TGraphiqueEcran};
        m_mesures[i].valeur->setFont(PoliceArial(12, true));
        m_mesures[i].graphique->setFixedHeight(48);
        const int rang = i % 2, colonne = i / 2 * 3;
        mesures->addWidget(titre, rang, colonne, Qt::AlignRight);
        mesures->addWidget(m_mesures[i].valeur, rang, colonne + 1);
        mesures->addWidget(m_mesures[i].graphique, rang, colonne + 2);
        mesures->setColumnStretch(colonne + 2, 1);
    }

    m_sansRepartition->setAlignment(Qt::AlignCenter);
    auto *disposition = new QVBoxLayout(contenu);
    disposition->setContentsMargins(20, 12, 20, 10);
    disposition->setSpacing(10);
    disposition->addLayout(adresses);
    disposition->addLayout(mesures);
    disposition->addWidget(titreDeSection(TextesPage::repartitionMot(), ii_icone_graph));
    disposition->addWidget(graph_detailMCRep, 1);
    disposition->addWidget(m_sansRepartition, 1);
    setPanelContenu(contenu);
}

void TPopUpDetailMC2::afficher(QWidget *hote, const Comparaison &pages, const QList<ValeursMotCle> &valeurs)
{
    const QString mot = valeurs.first().texte;
    setTitre(remplirHTML(textesDetailMC::titre(), {{"MC", abreger(mot)}}));
    m_urls[0]->setText(textesDetailMC::avantUrl1() + adresseLisible(pages.first()->url()));
    m_urls[1]->setText(textesDetailMC::avantUrl2() + adresseLisible(pages.last()->url()));
    m_urls[1]->setVisible(pages.size() > 1);
    remplirMesures(valeurs);

    const bool expression = mot.contains(u' ');
    graph_detailMCRep->setVisible(!expression);
    m_sansRepartition->setVisible(expression);
    if (!expression)
        remplirRepartition(pages, mot);
    AfficherPleineZone(hote);
}

void TPopUpDetailMC2::remplirMesures(const QList<ValeursMotCle> &valeurs)
{
    for (int i = 0; i < std::ssize(m_mesures); ++i) {
        m_mesures[i].valeur->setText(mesuresDe(valeurs.first())[i].texte);
        m_mesures[i].graphique->modifier() = comparer(valeurs, i);
        m_mesures[i].graphique->setVisible(valeurs.size() > 1);
    }
}

void TPopUpDetailMC2::remplirRepartition(const Comparaison &pages, const QString &mot)
{
    QList<QList<Barre>> barres;
    for (const TGestionAnaPages::Page &page : pages) {
        const TRepartitionContenuParBalise repartition(page->analyse(), mot);
        const int total = repartition.mots(ZonePage::Toutes);
        QList<Barre> &deLaPage = barres.emplaceBack();
        for (const ZonePage zone : ZONES_BALISES) {
            const int nombre = repartition.mots(zone);
            const QString part = nombre > 0 ? ' ' + texteDecimal(100.0 * nombre / total, 2) + " %" : QString();
            deLaPage.append({nomBalise(zone) + part, nombre});
        }
        deLaPage.append({nomBalise(ZonePage::Toutes), total});
    }
    graph_detailMCRep->modifier() = barresParBalise(barres, TextesPage::axeOccurrences(), TextesPage::axeBalises());
}
