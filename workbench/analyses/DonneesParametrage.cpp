#include "workbench/analyses/DonneesParametrage.h"

#include "projects/ProjetsProfils.h"
#include "projects/TGestionProjets.h"
#include "projects/TGestionnaireParams.h"
#include "projects/taches.h"
#include "resources/texts/screens/TextesAssistant.h"
#include "results/positions/ponderations.h"

static void completer(SourceRequetes &base, DonneesParametrage &donnees)
{
    const Genre genre = donnees.analyse.genre;
    donnees.sitePrincipal = Projet_GetNomDomaine(base, donnees.ids.projet);
    donnees.offre = OffreMoteurs(base, genre);
    donnees.moyens = MoyensLivraison(base, donnees.ids.projet, genre);
    if (genre == Genre::NOT) {
        TGestionnaireParams params(base);
        donnees.majestic = !params.GetParam(PARAM_MAJESTIC).isEmpty();
        donnees.ahrefs = !params.GetParam(PARAM_AHREFS).isEmpty();
    }
}

DonneesParametrage DonneesParametrage::Creation(SourceRequetes &base, int idProjet, Genre genre)
{
    DonneesParametrage donnees;
    donnees.ids.projet = idProjet;
    donnees.analyse.genre = genre;
    donnees.analyse.profondeur = genre == Genre::POS ? 30 : genre == Genre::LEAD ? 20 : 10000;
    if (genre == Genre::ANS)
        donnees.analyse.audit = TProfilsAnalyseSite::CreateDefaut(base, idProjet);
    completer(base, donnees);
    return donnees;
}

DonneesParametrage DonneesParametrage::Modification(SourceRequetes &base, const IdsRapport &ids)
{
    DonneesParametrage donnees;
    donnees.ids = ids;
    donnees.analyse = Analyse_Charger(base, ids);
    completer(base, donnees);
    return donnees;
}

Enregistrement EnregistrerParametrage(SourceRequetes &base, const IdsRapport &ids, Analyse analyse, bool executer)
{
    const bool creation = ids.profil == -1;
    Transaction t(base);
    if (!creation && ProjetsProfils_TestSiPlanifie(t, ids)) {
        t.valider();
        return Enregistrement::ANALYSE_EN_COURS;
    }
    if (creation && analyse.credits)
        analyse.ponderationAuto = !Projet_CompterProfils(t, ids.projet);
    const IdsRapport enregistree = Analyse_Enregistrer(t, ids, analyse);
    if (executer && !Rapport_InsererNouveau(t, enregistree, false))
        throw Erreur(TextesAssistant::nonLancee());
    t.valider();
    if (analyse.pondereeALaMain())
        noterChangementMC(base, ids.projet); // its neighbours may share the keywords
    return Enregistrement::FAIT;
}
