#include "workbench/maintenance/actionsEntretien.h"

#include "displaykit/Tpopupmessage.h"
#include "displaykit/travailler.h"
#include "resources/texts/VariableTexteCommunes.h"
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
    const auto valeur = std::make_shared<Valeur>();
    travailler(
        &fenetre, [=, base = fenetre.atelier.base] { *valeur = lire(*base); },
        [=, &fenetre](bool reussi) {
            if (reussi)
                surEcranNet(&fenetre, [=] { ouvrir(*valeur); });
        });
}

static void direOccupe(TFormProjet &fenetre, const QString &titre)
{
    Tpopupmessage::AfficherMessage(&fenetre, titre, TexteParamSauvegarde::dejaEnCours());
}

void ouvrirSauvegarde(TFormProjet &fenetre, bool modeProjet, int idProjet)
{
    using Projets = std::optional<QList<TUnProjet>>;
    lirePuis<Projets>(
        fenetre,
        [](SourceRequetes &base) { return AnalysesEnCours(base) ? Projets() : TGestionProjets(base).projets(); },
        [=, &fenetre](const Projets &projets) {
            if (!projets)
                return direOccupe(fenetre, TFormSauvegardeDataKRV::titre(modeProjet));
            TFormSauvegardeDataKRV(fenetre.atelier, modeProjet, *projets, idProjet).AfficherCentre(&fenetre);
        });
}

void ouvrirRestauration(TFormProjet &fenetre, bool modeProjet)
{
    lirePuis<bool>(fenetre, AnalysesEnCours, [=, &fenetre](bool occupe) {
        if (occupe)
            return direOccupe(fenetre, TFormRestaurationDataKRV::titre(modeProjet));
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
