#include "modules/pageaudit/VueStructure.h"

#include "controls/TZeltoBTMultiple.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/TGraphiqueEcran.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/pageaudit/elements.h"
#include "moduleshell/views/EcranVues.h"
#include "moduleshell/views/bandeCopie.h"
#include "pictures/TIndexImages.h"
#include "resources/texts/screens/TextesPage.h"
#include "resources/texts/screens/TextesVues.h"
#include "results/page/tableauContenu.h"

#include <QStackedWidget>
#include <QVBoxLayout>

// One under the other, without gaps; `extensible` takes the free height, which else stays at the foot.
static QWidget *empiler(const QWidgetList &controles, const QWidget *extensible)
{
    auto *panneau = new QWidget;
    auto *colonne = new QVBoxLayout(panneau);
    colonne->setContentsMargins(0, 0, 0, 0);
    colonne->setSpacing(0);
    for (QWidget *controle : controles)
        colonne->addWidget(controle, controle == extensible);
    colonne->addStretch();
    return panneau;
}

VueStructure::VueStructure(EcranVues &ecran)
    : PartieDe(ecran, "VueStructure"), m_balises{{&ecran.zone(), TableauSimple, false}, new TGraphiqueEcran},
      m_mots{{&ecran.zone(), TableauSimple, false}, new TGraphiqueEcran}
{
    m_balises.tableau.grille->setObjectName("adv_structureBalises");
    m_mots.tableau.grille->setObjectName("adv_structureTexte");
    auto *panneau = new QWidget;
    auto *disposition = new QVBoxLayout(panneau);
    disposition->setContentsMargins(10, 0, 10, 0);
    disposition->setSpacing(0);
    disposition->addWidget(m_balises.creerPanneau(TextesPage::nombreBalises()), 1);
    disposition->addWidget(m_mots.creerPanneau(TextesPage::repartitionTexte()), 1);
    ajouterContenu()->ajouterVueVide(panneau);
}

QWidget *VueStructure::Moitie::creerPanneau(const QString &titre) const
{
    QWidget *copieTableau = bandeCopie(tableau.grille), *copieGraphique = bandeCopie(graphique);
    copieTableau->setFixedHeight(MargeBasGrille);
    copieGraphique->setFixedHeight(MargeBasGrille);
    auto *pile = new QStackedWidget;
    pile->addWidget(empiler({tableau.grille, copieTableau}, nullptr));
    pile->addWidget(empiler({graphique, copieGraphique}, graphique));

    auto *bascule = new TZeltoBTMultiple({TextesVues::tableau(), TextesVues::graphique()});
    bascule->SetItemIndex(0);
    connect(bascule, &TZeltoBTMultiple::onchange, pile, [=] { pile->setCurrentIndex(bascule->ItemIndex()); });
    return empiler({titreDeSection(titre, ii_icone_graph, bascule), pile}, pile);
}

void VueStructure::Moitie::remplir(const QString &titre, const Comparaison &pages, const QList<ComptePages> &comptes,
                                   const QString &axeValeurs, const QString &axeBalises)
{
    remplirComptes(tableau, titre, pages, comptes);
    tableau.grille->setFixedHeight(tableau.grille->hauteurTotale());

    QList<QList<Barre>> barres(pages.size());
    for (const ComptePages &compte : comptes.last(ZONES_BALISES.size())) // a total has no bar
        for (int page = 0; page < pages.size(); ++page) {
            const int nombre = compte.nombres[page];
            barres[page].append({QString("%1 (%2)").arg(compte.titre).arg(nombre), nombre});
        }
    graphique->modifier() = barresParBalise(barres, axeValeurs, axeBalises);
}

void VueStructure::remplirSansTravail()
{
    const Comparaison &pages = rapport();
    m_balises.remplir(TextesPage::apparitions(), pages, lignesParBalise(pages), TextesPage::axeApparitions(),
                      TextesPage::axeBalise());
    m_mots.remplir(TextesPage::motsParType(), pages, motsParBalise(pages), TextesPage::axeMots(),
                   TextesPage::axeBalises());
}
