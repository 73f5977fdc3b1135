#include "workbench/maintenance/actionsEntretien.h"

#include "displaykit/Tpopupmessage.h"
#include "displaykit/travailler.h"
#include "maintenance/ReglagesSauvegarde.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesArchives.h"
#include "resources/texts/variableTexteParametrage.h"
#include "workbench/Atelier.h"
#include "workbench/home/TFramePageAcProjets.h"
#include "workbench/maintenance/TFormNettoyagePonctuelAnalyse.h"
#include "workbench/maintenance/TFormNettoyagePonctuelBase.h"
#include "workbench/maintenance/TFormRestaurationDataKRV.h"
#include "workbench/maintenance/TFormSauvegardeDataKRV.h"
#include "workbench/project/TTabOnglet.h"
#include "workbench/window/TFormProjet.h"

// Reads on a worker, then opens a popup with what was read.
template<class Valeur>
static void lirePuis(TFormProjet &fenetre, std::function<Valeur(SourceRequetes &)> lire,
                     std::function<void(const Valeur &)> ouvrir)
{
    travailler<Valeur>(
        &fenetre, [=, base = fenetre.atelier.base] { return lire(*base); },
        [=, &fenetre](const Valeur *valeur) {
            if (valeur)
                surEcranNet(&fenetre, [ouvrir, valeur = *valeur] { ouvrir(valeur); });
        });
}

// Why no archive can be written or read now; empty when one can.
static QString refusArchive(SourceRequetes &base)
{
    if (!AnalysesEnCours(base))
        return {};
    return sauvegardeEnIncident(base) ? TextesArchives::automatiqueEnIncident() : TexteParamSauvegarde::dejaEnCours();
}

void ouvrirSauvegarde(TFormProjet &fenetre, bool modeProjet, int idProjet)
{
    using Lecture = std::pair<QString, QList<TUnProjet>>;
    lirePuis<Lecture>(
        fenetre, [](SourceRequetes &base) { return Lecture(refusArchive(base), TGestionProjets(base).projets()); },
        [=, &fenetre](const Lecture &lecture) {
            const auto &[refus, projets] = lecture;
            if (refus.isEmpty())
                TFormSauvegardeDataKRV(fenetre.atelier, modeProjet, projets, idProjet).AfficherCentre(&fenetre);
            else
                Tpopupmessage::AfficherMessage(&fenetre, TFormSauvegardeDataKRV::titre(modeProjet), refus);
        });
}

void ouvrirRestauration(TFormProjet &fenetre, bool modeProjet)
{
    lirePuis<QString>(fenetre, refusArchive, [=, &fenetre](const QString &refus) {
        if (!refus.isEmpty()) {
            Tpopupmessage::AfficherMessage(&fenetre, TFormRestaurationDataKRV::titre(modeProjet), refus);
            return;
        }
        TFormRestaurationDataKRV(fenetre.atelier, modeProjet).AfficherCentre(&fenetre);
        fenetre.FramePageAcProjets1->Recharger();
    });
}

void ouvrirNettoyage(TFormProjet &fenetre)
{
    surEcranNet(&fenetre, [&fenetre] { TFormNettoyagePonctuelBase(fenetre.atelier).AfficherCentre(&fenetre); });
}

void supprimerReleves(TFormProjet &fenetre, const IdsRapport &ids)
{
    const auto profil = std::ranges::find(fenetre.profils(), ids.profil, &TProjetProfil::id);
    if (profil == fenetre.profils().end())
        return;
    const Genre genre = profil->genre;
    if (genre == Genre::ANS || fenetre.TabOnglet->ExisteOnglet(ids.profil)) {
        Tpopupmessage::AfficherMessage(&fenetre, {},
                                       genre == Genre::ANS ? TexteActionsAnalyse::pasPourLesAudits()
                                                           : TexteActionsAnalyse::enConsultation());
        return;
    }
    lirePuis<TInfoProfil>(
        fenetre, [ids](SourceRequetes &base) { return TInfoProfil(base, ids); },
        [=, &fenetre](const TInfoProfil &info) {
            TFormNettoyagePonctuelAnalyse(fenetre.atelier.base, info, genre).AfficherCentre(&fenetre);
            fenetre.atelier.lien.SignalerChangement(TFormSlave::ANALYSE, ids.projet, ids.profil);
            fenetre.RechargerProfils();
        });
}
