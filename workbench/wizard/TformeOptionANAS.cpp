#include "workbench/wizard/TformeOptionANAS.h"

#include "displaykit/Tpopupmessage.h"
#include "pictures/TIndexImages.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "workbench/setup/TframeANAS.h"

TformeOptionANAS::TformeOptionANAS(QWidget *proprietaire)
    : TpopUpModelGenerique(proprietaire), frameANAS1(new TframeANAS(this))
{
    LargeurMin = 670;
    HauteurMin = 600;
    FermeParEchap = false;
    setTitre(TexteAssistantProjet::optionsAudit());
    setIcone(ii_localisable_logoSITE_P);
    setTypeFond(tpf_blanc);
    setPanelContenu(frameANAS1);
    frameANAS1->montrerPourAssistant();
    connect(frameANAS1, &TframeANAS::valider, this, &TformeOptionANAS::sauver);
    connect(frameANAS1, &TframeANAS::annuler, this, &TformeOptionANAS::Fermer);
}

void TformeOptionANAS::Afficher(QWidget *hote, TProfilsAnalyseSite &profil)
{
    frameANAS1->Charger(profil);
    if (AfficherCentre(hote) == 1)
        profil = frameANAS1->Lire();
}

// The address isn't chosen here, so a wrong one is no matter yet.
void TformeOptionANAS::sauver()
{
    QString texte;
    const TframeANAS::Verdict verdict = frameANAS1->VerifierURL(texte);
    if (verdict == TframeANAS::SansSession || verdict == TframeANAS::SessionInvalide) {
        Tpopupmessage::AfficherMessage(this, {},
                                       verdict == TframeANAS::SansSession ? TexteControleProjet::sessionAbsente()
                                                                          : TexteControleProjet::sessionInvalide());
        return;
    }
    Resultat = 1;
    Fermer();
}
