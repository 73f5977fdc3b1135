#include "reporting/editor/TpopupEditeurModel.h"

#include "displaykit/Tpopupmessage.h"
#include "pictures/TIndexImages.h"
#include "reporting/editor/TFrameEditeurRapport.h"
#include "reporting/styles/TFrameGestionCSS.h"
#include "resources/texts/VariableTextModelExport.h"
#include "resources/texts/VariableTexteCommunes.h"

#include <QApplication>
#include <QStackedWidget>

namespace {
// Calls it whenever the user has typed or clicked, and rests.
class PauseSaisie : public QObject
{
public:
    PauseSaisie(const std::function<void()> &suite, QObject *parent) : QObject(parent)
    {
        m_pause.setSingleShot(true);
        m_pause.setInterval(200);
        connect(&m_pause, &QTimer::timeout, this, suite);
        qApp->installEventFilter(this);
    }

protected:
    bool eventFilter(QObject *, QEvent *evenement) override
    {
        const auto type = evenement->type();
        if (type == QEvent::KeyRelease || type == QEvent::MouseButtonRelease || type == QEvent::Drop)
            m_pause.start();
        return false;
    }

private:
    QTimer m_pause;
};
} // namespace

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
        autoriser =
            m_decide || !aEnregistrer() ||
            Tpopupmessage::Confirmer(this, TexteExportation::titre(), TextePonderations::fermerSansEnregistrer());
    };
    // Who closes the analysis asks the same, and can't wait for a program that is at work.
    new PauseSaisie([this] { signalerBrouillon(EstAffiche() && aEnregistrer()); }, this);
    connect(FrameEditeurRapport1, &TFrameEditeurRapport::ferme, this, [this] {
        m_decide = true;
        Fermer();
    });
    connect(FrameEditeurRapport1, &TFrameEditeurRapport::styleDemande, this, &TpopupEditeurModel::editerStyle);
    connect(FrameGestionCSS1, &TFrameGestionCSS::ferme, this, [this] {
        FrameGestionCSS1->rendreAccord();
        FrameEditeurRapport1->ChargerStyles();
        montrer(FrameEditeurRapport1, TexteExportation::titre());
        signalerBrouillon(aEnregistrer());
    });
}

void TpopupEditeurModel::Fermer()
{
    TpopUpModelGenerique::Fermer();
    if (EstAffiche())
        return;
    FrameGestionCSS1->rendreAccord();
    signalerBrouillon(false);
}

bool TpopupEditeurModel::aEnregistrer() const
{
    return FrameEditeurRapport1->modifie() || FrameGestionCSS1->modifie();
}

void TpopupEditeurModel::signalerBrouillon(bool brouillon)
{
    if (std::exchange(m_brouillon, brouillon) != brouillon)
        m_contexte.lien.SignalerBrouillon(brouillon);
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
