#include "modules/pageaudit/VueListe.h"

#include "controls/TLabelHTML.h"
#include "controls/TZeltoBTMultiple.h"
#include "displaykit/pressePapiers.h"
#include "displaykit/tables/TGestionnaireTableau.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/pageaudit/elements.h"
#include "moduleshell/views/EcranVues.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/VariableTextAnap.h"
#include "resources/texts/screens/TextesVues.h"

VueListe::VueListe(EcranVues &ecran, const char *nom, const Textes &textes)
    : PartieDe(ecran, nom), m_liste(new Grille), m_tableau(ecran.zone().ajouterTableau(m_liste, TableauSimple, true)),
      m_resume(new TableauResume(ecran.zone(), QStringList{QString()} + textes.comptes, true)),
      m_choixURL(new TZeltoBTMultiple({textesDetailMC::url1(), textesDetailMC::url2()})),
      m_titreListe(new TLabelHTML(textes.titreListe)), m_bande(bandeCopie(m_resume)), m_detail(new QWidget),
      m_colonnes(textes.colonnes)
{
    m_liste->setObjectName(QString("liste_") + nom);
    m_resume->setObjectName(QString("resume_") + nom);
    m_choixURL->setObjectName(QString("choixURL_") + nom);
    m_liste->setTaille(int(textes.colonnes.size()), 1);
    m_tableau->AjouterColonneLargeurFixe(0, 70);
    m_tableau->AjouterAlignement(0, AlignerCentre);

    TZeltoButton *copier = boutonCopie(TextesVues::copierTableau(), [this] {
        CopierTableau(*m_liste, [this](int colonne, int ligne) { return texteCopie(colonne, ligne); });
    });
    m_vue = ajouterContenu()->ajouterVueTableauImpliqueTab(
        new QWidget, titreDeSection(textes.titre, ii_icone_tableau, m_choixURL), m_resume, m_bande, new QWidget,
        m_detail, m_titreListe, m_liste, copier);
    m_vue->setMessage(textes.listeVide);

    connect(m_choixURL, &TZeltoBTMultiple::onchange, this, [this] { changerFiltre(); });
    connect(m_resume, &TableauResume::compteChoisi, this, [this](int compte) {
        if (std::exchange(m_compte, compte) != compte)
            changerFiltre();
    });
}

void VueListe::remplirFiltres(bool)
{
    m_choixURL->SetItemIndex(0);
    m_choixURL->setVisible(rapport().size() > 1);
}

const TGestionRecuperationUnePage &VueListe::page() const
{
    return *rapport()[m_choixURL->ItemIndex()];
}

void VueListe::remplir(const QList<int> &comptes, int lignes, const std::function<QStringList(int)> &ligne)
{
    m_resume->remplir(rapport(), {{m_choixURL->ItemIndex(), comptes}});
    ecran().zone().selectionnerColonnes(placeContenu(), 0, m_resume->tableau(), m_compte + 1, m_compte + 1);
    m_tableau->Remplir(m_colonnes, lignes, ligne);
}

void VueListe::titrerListe(const QString &html)
{
    m_titreListe->SetHTMLText(html);
}

void VueListe::montrerTableaux(bool visibles)
{
    for (QWidget *controle : QWidgetList{m_resume, m_bande, m_detail})
        controle->setVisible(visibles);
}
