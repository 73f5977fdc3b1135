#include "modules/pageaudit/VueStructure.h"

#include "controls/TZeltoBTMultiple.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/TGraphiqueEcran.h"
#include "displaykit/zones/TUnPanelContenu.h"
#include "modules/pageaudit/elements.h"
#include "moduleshell/views/EcranVues.h"
#include "moduleshell/views/bandeCopie.h"
#include "pictures/TIndexImages.h"
#include "resources/texts/screens/TextesPage.h"
#include "resources/texts/screens/TextesVues.h"
#include "results/page/tableauContenu.h"

#include <QStackedWidget>
#include <QVBoxLayout>

static QStringList titresDesBalises()
{
    QStringList titres{TextesPage::apparitions()};
    for (const ZonePage zone : ZONES_BALISES)
        titres += nomBalise(zone);
    return titres;
}

static QList<TableauResume::Ligne> lignesParBalise(const Comparaison &pages)
{
    QList<TableauResume::Ligne> lignes;
    for (int page = 0; page < pages.size(); ++page) {
        const TRepartitionContenuParBalise repartition(pages[page]->analyse());
        lignes.push_back({page, {}});
        for (const ZonePage zone : ZONES_BALISES)
            lignes.last().nombres += repartition.lignes(zone);
    }
    return lignes;
}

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
    : PartieDe(ecran, "VueStructure"), m_balises{new TableauResume(ecran.zone(), titresDesBalises(), false),
                                                 new TGraphiqueEcran},
      m_mots{new TableauResume(ecran.zone(), titresDesMots(TextesPage::motsParType()), false), new TGraphiqueEcran}
{
    m_balises.tableau->setObjectName("adv_structureBalises");
    m_mots.tableau->setObjectName("adv_structureTexte");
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
    QWidget *copieTableau = bandeCopie(tableau), *copieGraphique = bandeCopie(graphique);
    copieTableau->setFixedHeight(MargeBasGrille);
    copieGraphique->setFixedHeight(MargeBasGrille);
    auto *pile = new QStackedWidget;
    pile->addWidget(empiler({tableau, copieTableau}, nullptr));
    pile->addWidget(empiler({graphique, copieGraphique}, graphique));

    auto *bascule = new TZeltoBTMultiple({TextesVues::tableau(), TextesVues::graphique()});
    bascule->SetItemIndex(0);
    connect(bascule, &TZeltoBTMultiple::onchange, pile, [=] { pile->setCurrentIndex(bascule->ItemIndex()); });
    return empiler({titreDeSection(titre, ii_icone_graph, bascule), pile}, pile);
}

void VueStructure::Moitie::remplir(const Comparaison &pages, const QList<TableauResume::Ligne> &lignes,
                                   const QString &axeValeurs, const QString &axeBalises) const
{
    tableau->remplir(pages, lignes);
    tableau->setFixedHeight(tableau->hauteurTotale());

    QList<QList<Barre>> barres;
    for (const TableauResume::Ligne &ligne : lignes) {
        const QList<int> nombres = ligne.nombres.last(ZONES_BALISES.size()); // a total has no bar
        barres.emplaceBack();
        for (int i = 0; i < nombres.size(); ++i)
            barres.last().append({QString("%1 (%2)").arg(nomBalise(ZONES_BALISES[i])).arg(nombres[i]), nombres[i]});
    }
    graphique->modifier() = barresParBalise(barres, axeValeurs, axeBalises);
}

void VueStructure::remplirSansTravail()
{
    m_balises.remplir(rapport(), lignesParBalise(rapport()), TextesPage::axeApparitions(), TextesPage::axeBalise());
    m_mots.remplir(rapport(), motsParBalise(rapport()), TextesPage::axeMots(), TextesPage::axeBalises());
}
