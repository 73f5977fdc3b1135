#include "reporting/editor/TpopupEditeurModel.h"

#include "displaykit/Tpopupmessage.h"
#include "pictures/TIndexImages.h"
#include "reporting/editor/TEdRDoc.h"
#include "reporting/editor/TFrameEditeurRapport.h"
#include "reporting/styles/TFrameGestionCSS.h"
#include "resources/texts/VariableTextModelExport.h"
#include "resources/texts/VariableTexteCommunes.h"

#include <QStackedWidget>

TpopupEditeurModel::TpopupEditeurModel(ContexteExport contexte, const ModeleEdite &modele, QWidget *proprietaire)
    : TpopUpModelGenerique(proprietaire), m_contexte(std::move(contexte)),
      FrameEditeurRapport1(new TFrameEditeurRapport(m_contexte, modele)),
      FrameGestionCSS1(new TFrameGestionCSS(m_contexte)), m_panneaux(new QStackedWidget)
{
    FermeParEchap = false;
    setIcone(ii_icone_modelEdit);
    setTypeFond(tpf_petitGris);
    setTitre(TexteExportation::titre());
    m_panneaux->addWidget(FrameEditeurRapport1);
    m_panneaux->addWidget(FrameGestionCSS1);
    setPanelContenu(m_panneaux);

    OnDemandeFermeture = [this](bool &autoriser) {
        autoriser = m_decide || !aEnregistrer() || Tpopupmessage::ConfirmerFermeture(this, TexteExportation::titre());
    };
    connect(FrameEditeurRapport1, &TFrameEditeurRapport::ferme, this, [this] {
        m_decide = true;
        Fermer();
    });
    connect(FrameEditeurRapport1, &TFrameEditeurRapport::styleDemande, this, &TpopupEditeurModel::editerStyle);
    connect(FrameGestionCSS1, &TFrameGestionCSS::ferme, this, [this] {
        FrameGestionCSS1->rendreAccord();
        FrameEditeurRapport1->ChargerStyles();
        montrer(FrameEditeurRapport1, TexteExportation::titre());
        FrameEditeurRapport1->document->setFocus();
    });
}

void TpopupEditeurModel::Fermer()
{
    TpopUpModelGenerique::Fermer();
    if (!EstAffiche())
        FrameGestionCSS1->rendreAccord();
}

bool TpopupEditeurModel::aEnregistrer() const
{
    return FrameEditeurRapport1->modifie() || FrameGestionCSS1->modifie();
}

void TpopupEditeurModel::editerStyle(int idCss, bool dupliquer)
{
    m_contexte.lien.avecAccord(this, LienModeles::Style, idCss, 0, TexteAccesPartage::modele(), [=, this] {
        montrer(FrameGestionCSS1, TexteEditeurRapport::titreStyles());
        FrameGestionCSS1->ouvrir(idCss, [=, this] {
            if (dupliquer)
                FrameGestionCSS1->dupliquer();
        });
    });
}

void TpopupEditeurModel::montrer(QWidget *panneau, const QString &titre)
{
    setTitre(titre);
    m_panneaux->setCurrentWidget(panneau);
    panneau->setFocus();
}

QWidget *TpopupEditeurModel::premierFocus() const
{
    return m_panneaux->currentWidget();
}
