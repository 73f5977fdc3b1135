#include "workbench/wizard/creationProjet.h"

#include "projects/ProjetsProfils.h"
#include "projects/TGestionProjets.h"
#include "projects/contenu.h"
#include "projects/credits.h"
#include "projects/moteurs.h"
#include "projects/planification.h"
#include "projects/taches.h"
#include "resources/texts/screens/TextesAssistant.h"
#include "runtime/text/AdressesWeb.h"
#include "workbench/setup/adressesSites.h"

static QList<TindOr> moteursOfferts(SourceRequetes &base, Genre genre)
{
    QList<TindOr> moteurs;
    for (const TOutilDispo &offert : ChargerBibliothequeOR(base, genre)) {
        TindOr moteur;
        moteur.id = offert.id;
        moteurs << moteur;
    }
    return moteurs;
}

static void enregistrerSitePrincipal(SourceRequetes &base, int idProjet, const QString &adresse)
{
    TdatasetOR site;
    site.idProjet = idProjet;
    site.urls.append({.id = -1, .url = adresse, .propr = true});
    Projet_EnregistrerURLs(base, site);
    OptionProjet_SetURLPrincipale(base, idProjet, site.urls.first().id);
}

ProjetCree CreerProjet(SourceRequetes &base, const ProjetNouveau &projet)
{
    ProjetCree cree;
    Transaction t(base);
    if (Projet_NomExiste(t, projet.nom)) {
        const TGestionProjets existants(t);
        cree.nomArchive = std::ranges::any_of(existants.projets(), [&projet](const TUnProjet &existant) {
            return existant.etat == PROJET_ARCHIVE && existant.nom == projet.nom;
        });
        t.valider();
        return cree;
    }
    const int id = Projet_Creer(t, projet.nom);
    QList<TindUrl> sites{{.id = -1, .url = projet.sitePrincipal, .propr = true}};
    for (const QString &site : projet.autresSites)
        sites.append({.id = -1, .url = site});
    for (Analyse analyse : projet.analyses) {
        analyse.contenu.urls = sites;
        if (analyse.genre == Genre::NOT || analyse.genre == Genre::PRES)
            analyse.contenu.moteurs = moteursOfferts(t, analyse.genre);
        const IdsRapport ids = Analyse_Enregistrer(t, {id}, analyse);
        cree.profils.append({analyse.genre, ids, MoyensLivraison(t, id, analyse.genre)});
    }
    enregistrerSitePrincipal(t, id, projet.sitePrincipal);
    t.valider();
    cree.id = id;
    return cree;
}

void LancerExecutions(SourceRequetes &base, const QList<PremiereExecution> &executions)
{
    Transaction t(base);
    for (const PremiereExecution &execution : executions) {
        if (execution.changerCredits)
            VJX_ActiverAnalyse(t, execution.ids, execution.lieu, execution.credits);
        if (execution.immediate && !Rapport_InsererNouveau(t, execution.ids, false))
            throw Erreur(TextesAssistant::nonLancee());
    }
    for (const PremiereExecution &execution : executions) {
        if (execution.programmation.estVide())
            continue;
        ProjetsProfils_SetProgrammation(t, execution.ids, execution.programmation);
        execution.envoi.Enregistrer(t, execution.ids);
    }
    t.valider();
}

bool NormaliserURL(QString &adresse)
{
    adresse = normaliserSite(adresse);
    return estAdresseWeb(adresse) && estSiteValide(adresse);
}
