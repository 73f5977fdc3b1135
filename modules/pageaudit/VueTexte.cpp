#include "modules/pageaudit/VueTexte.h"

#include "collection/pages/CompteurMots.h"
#include "controls/LibelleCoupe.h"
#include "controls/TZeltoBandeauMessage.h"
#include "controls/TZeltoButton.h"
#include "displaykit/pressePapiers.h"
#include "displaykit/tables/TGestionnaireTableau.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/pageaudit/TPopUpDetailMC2.h"
#include "modules/pageaudit/elements.h"
#include "moduleshell/views/EcranVues.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/VariableTextAnap.h"
#include "resources/texts/screens/TextesPage.h"
#include "resources/texts/screens/TextesVues.h"

#include <QHBoxLayout>
#include <QLineEdit>

enum Colonne { Rang, Mot, Poids, DensitePonderee, Occurrences, Densite, NombreColonnes };

VueTexte::VueTexte(EcranVues &ecran)
    : PartieDe(ecran, "VueTexte"),
      m_balises(new TableauResume(ecran.zone(), titresDesMots(TextesPage::balise()), true)),
      m_classements{creerClassement(0), creerClassement(1)}, ed_filtreMC(new QLineEdit)
{
    const auto &[premier, second] = m_classements;
    m_balises->setObjectName("adv_repartitionContenuMC");
    premier.tableau->SetColonneComparee(Mot, second.tableau, true);
    ajouterContenu()
        ->ajouterVueTableauImpliqueDoubleTabPage(new QWidget, creerHaut(), m_balises, new QWidget, new QWidget,
                                                 creerDetail(), premier.grille, second.grille, premier.copier,
                                                 second.copier)
        ->setMessages(textesChoixURL::aucunMotCle(), textesChoixURL::aucunMotCle());

    filtres().suivreValeur(m_zone);
    connect(m_balises, &TableauResume::compteChoisi, this, [this](int compte) { choisirBalise(ZonePage(compte)); });
    Timer_filtreMC.setSingleShot(true);
    Timer_filtreMC.setInterval(500);
    connect(ed_filtreMC, &QLineEdit::textChanged, &Timer_filtreMC, qOverload<>(&QTimer::start));
    connect(&Timer_filtreMC, &QTimer::timeout, this, &VueTexte::filtrer);
}

VueTexte::Classement VueTexte::creerClassement(int page)
{
    auto *grille = new Grille;
    grille->setObjectName(page == 0 ? "adv_ContenuMC" : "adv_ContenuMC2");
    TGestionnaireTableau *tableau = ecran().zone().ajouterTableau(grille, TableauSimple, true);
    grille->setTaille(NombreColonnes, 1);
    grille->setLigne(0, {TextesPage::rang(), TextesPage::mot(), TextesPage::poids(), TextesPage::densitePonderee(),
                         TextesPage::occurrences(), TextesPage::densite()});
    // A long page has a hundred thousand rows: none is measured.
    static constexpr int LARGEURS[NombreColonnes] = {46, 60, 52, 102, 78, 56};
    for (int colonne = 0; colonne < NombreColonnes; ++colonne) {
        tableau->AjouterColonneLargeurFixe(colonne, LARGEURS[colonne]);
        tableau->AjouterAlignement(colonne, colonne == Mot ? AlignerGauche : AlignerDroite);
        tableau->AjouterMain(colonne, 0, true, false);
    }
    tableau->SetColonneExtensible(Mot);
    grille->setCellule([grille](int colonne, int ligne) {
        const bool nombre = colonne == Rang || colonne == Poids || colonne == Occurrences;
        return CustomCellDraw(grille->texte(colonne, ligne), nombre ? CelluleNombre : CelluleTexteCourt);
    });
    connect(grille, &Grille::clic, this, [this, grille](int, int ligne) {
        if (ligne > 0)
            ouvrirDetail(grille->texte(Mot, ligne));
    });

    auto *entete = new QWidget;
    auto *marque = new QLabel;
    marque->setPixmap(QPixmap::fromImage(carreDeLaPage(page, 9)));
    auto *url = new LibelleCoupe(entete);
    auto *rangee = new QHBoxLayout(entete);
    rangee->setContentsMargins(0, 0, 0, 0);
    rangee->addWidget(marque);
    rangee->addWidget(url, 1);
    return {grille, tableau, boutonCopie(TextesVues::copierTableau(), [grille] { CopierTableau(*grille); }), entete,
            url};
}

// The help banner, as long as the user leaves it there, over the title.
QWidget *VueTexte::creerHaut()
{
    auto *haut = new QWidget;
    TZeltoBandeauMessage *bandeau = ecran().creerBandeau(TextesPage::aideTexte());
    QWidget *titre = titreDeSection(TextesPage::repartitionTexte(), ii_icone_tableau);
    auto *colonne = new QVBoxLayout(haut);
    colonne->setContentsMargins(0, 0, 0, 0);
    colonne->setSpacing(0);
    colonne->addWidget(bandeau);
    colonne->addWidget(titre);
    const auto placer = [=, this] {
        bandeau->setFixedHeight(bandeau->HauteurCalculee());
        haut->setFixedHeight(titre->height() + (bandeau->masquer() ? 0 : bandeau->HauteurCalculee()));
        QTimer::singleShot(0, this, [this] { ecran().zone().placer(); }); // it may be the zone that is placing it
    };
    connect(bandeau, &TZeltoBandeauMessage::onChangeHauteur, this, placer);
    connect(bandeau, &TZeltoBandeauMessage::onMasquer, this, placer);
    connect(&ecran(), &EcranModule::charge, this, placer); // a setting may have hidden it
    placer();
    return haut;
}

// What stands above the two rankings.
QWidget *VueTexte::creerDetail()
{
    ed_filtreMC->setObjectName("ed_filtreMC");
    ed_filtreMC->setPlaceholderText(TextesVues::filtrer());
    ed_filtreMC->setClearButtonEnabled(true);
    ed_filtreMC->setFixedWidth(180);
    auto *adresses = new QHBoxLayout;
    adresses->setSpacing(20);
    for (const Classement &classement : m_classements)
        adresses->addWidget(classement.entete, 1);

    auto *detail = new QWidget;
    auto *colonne = new QVBoxLayout(detail);
    colonne->setContentsMargins(20, 7, 20, 0);
    colonne->setSpacing(2);
    colonne->addWidget(titreDeSection(TextesPage::classement(), ii_icone_tableau, ed_filtreMC));
    colonne->addLayout(adresses);
    colonne->addStretch();
    return detail;
}

void VueTexte::remplirFiltres(bool)
{
    if (m_detail) // it tells of the former pages
        m_detail->Fermer();
}

void VueTexte::choisirBalise(ZonePage zone)
{
    if (std::exchange(m_zone, zone) != zone)
        changerFiltre();
}

VueTexte::Calcul VueTexte::calcul()
{
    return [this, zone = m_zone, cache = m_corpus](SourceRequetes &base, const Ptr &pages) -> Affichage {
        const Corpus *corpus = cache->corpus(base);
        std::vector<Resultat> resultats;
        for (const TGestionAnaPages::Page &page : *pages) {
            auto &[mots, textes] = resultats.emplace_back(Resultat{tableauContenu(page->analyse(), zone, corpus), {}});
            for (const ValeursMotCle &mot : mots)
                textes += mot.textes(textes.size() + 1);
        }
        return [this, resultats = std::move(resultats)]() mutable { remplirMots(std::move(resultats)); };
    };
}

void VueTexte::remplirMots(std::vector<Resultat> resultats)
{
    const Comparaison &pages = rapport();
    m_balises->remplir(pages, motsParBalise(pages));
    ecran().zone().selectionnerColonnes(placeContenu(), 0, m_balises->tableau(), int(m_zone) + 1, int(m_zone) + 1);
    ecran().zone().setDeuxGrilles(placeContenu(), 0, pages.size() > 1);

    resultats.resize(m_classements.size());
    for (int page = 0; page < std::ssize(m_classements); ++page) {
        Classement &classement = m_classements[page];
        const QList<QStringList> &textes = resultats[page].textes;
        classement.mots = std::move(resultats[page].mots);
        classement.entete->setVisible(page < pages.size());
        classement.url->setText(page < pages.size() ? pages[page]->url() : QString());
        classement.tableau->DebutRemplissage();
        classement.grille->setNombreLignes(int(textes.size()) + 1);
        for (int i = 0; i < textes.size(); ++i)
            classement.grille->setLigne(i + 1, textes[i]);
        classement.tableau->FinRemplissage();
    }
    filtrer();
}

void VueTexte::filtrer()
{
    const QString cherche = CompteurMots::simplifier(ed_filtreMC->text());
    for (const Classement &classement : m_classements) {
        Grille *grille = classement.grille;
        grille->setFiltre(Grille::FiltreEcran, [=](int ligne) { return grille->texte(Mot, ligne).contains(cherche); });
        grille->setPremiereLigne(grille->nombreAffichees() > 0 ? grille->lignesAffichees().front() : -1);
        grille->setVisible(grille->nombreAffichees() > 0);
        classement.copier->setVisible(grille->nombreAffichees() > 0);
    }
    ecran().zone().placer();
}

void VueTexte::ouvrirDetail(const QString &mot)
{
    QList<ValeursMotCle> valeurs;
    for (int page = 0; page < rapport().size(); ++page)
        valeurs += valeursMotCle(m_classements[page].mots, mot);
    if (!m_detail)
        m_detail = new TPopUpDetailMC2(&ecran());
    m_detail->afficher(ecran().hote(), rapport(), valeurs);
}
