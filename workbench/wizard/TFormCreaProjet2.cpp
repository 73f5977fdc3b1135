#include "workbench/wizard/TFormCreaProjet2.h"

#include "displaykit/Tpopupmessage.h"
#include "pictures/TIndexImages.h"
#include "workbench/wizard/PageExecution.h"
#include "workbench/wizard/TframeCreaProjet.h"

TFormCreaProjet2::TFormCreaProjet2(Atelier &atelier, const OffreMoteurs &offre, QWidget *proprietaire)
    : TpopUpModelGenerique(proprietaire), frameCreaProjet1(new TframeCreaProjet(atelier, offre, this))
{
    LargeurMin = 950;
    HauteurMin = 700;
    FermeParEchap = false;
    setIcone(ii_icone_creaProjet);
    setTypeFond(tpf_petitGris);
    setPanelContenu(frameCreaProjet1);
    const auto titrer = [this] { setTitre(frameCreaProjet1->titre()); };
    titrer();
    connect(frameCreaProjet1, &TframeCreaProjet::etapeChangee, this, titrer);
    for (const auto signal : {&TframeCreaProjet::fini, &TframeCreaProjet::annule})
        connect(frameCreaProjet1, signal, this, [this] {
            m_finir = true;
            Fermer();
        });
    // Closed by its mark, the wizard ends with the boxes of its last page as they stand.
    OnDemandeFermeture = [this](bool &autoriser) {
        autoriser = m_finir;
        if (!m_finir && !frameCreaProjet1->occupe() &&
            (!frameCreaProjet1->page5->planificationOuverte() || Tpopupmessage::ConfirmerFermeture(this, {})))
            frameCreaProjet1->Terminer();
    };
}

// Its mark stores what the last page asks for.
bool TFormCreaProjet2::aPerdre() const
{
    return !frameCreaProjet1->estCree();
}

int TFormCreaProjet2::Afficher(QWidget *hote)
{
    AfficherCentre(hote);
    return frameCreaProjet1->IdProjetAOuvrir;
}
