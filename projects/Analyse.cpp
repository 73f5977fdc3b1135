#include "projects/Analyse.h"

#include "projects/ProjetsProfils.h"
#include "projects/TGestionOptionAnalyse.h"
#include "projects/contenu.h"
#include "projects/credits.h"
#include "projects/planification.h"
#include "projects/verrou.h"
#include "querystores/SQL_communs.h"
#include "querystores/SQL_gestionProjets.h"
#include "resources/texts/screens/TextesErreurs.h"

bool Analyse::pondereeALaMain() const
{
    return std::ranges::any_of(contenu.motsCles, [](const Tindmc &m) { return m.id < 1 && m.score > 0; });
}

static IdsRapport enregistrerAudit(SourceRequetes &base, const IdsRapport &ids, const Analyse &analyse)
{
    TProfilsAnalyseSite audit = analyse.audit;
    audit.ids = ids;
    audit.nom = analyse.nom;
    audit.Enregistrer(base);
    return audit.ids;
}

static void enregistrerContenu(SourceRequetes &base, const IdsRapport &ids, Genre genre, const Analyse &analyse)
{
    TdatasetOR contenu = analyse.contenu;
    contenu.idProjet = ids.projet;
    Projet_EnregistrerMotsCles(base, contenu, ids.profil);
    Projet_EnregistrerURLs(base, contenu, ids.profil);
    ProjetsProfils_EnregistrerValeurs(base, ids, analyse.nom, analyse.releverPageRanks, analyse.profondeur, contenu);
    if (genre == Genre::NOT)
        TGestionOptionAnalyse::Modifier(base, ids, [&](TGestionOptionAnalyse &options) {
            options.Activer("MAJESTICACTIF", analyse.majestic);
            options.Activer("AHREFSACTIF", analyse.ahrefs);
        });
    if (analyse.credits)
        VJX_SetPays(base, ids, -1, analyse.pays);
    VJX_ActiverAnalyse(base, ids, analyse.lieu, analyse.credits);
    if (const bool aLaMain = analyse.pondereeALaMain(); aLaMain || analyse.ponderationAuto)
        Profil_SetAuto(base, ids, !aLaMain);
}

IdsRapport Analyse_Enregistrer(SourceRequetes &base, IdsRapport ids, const Analyse &analyse,
                               const QDateTime &maintenant)
{
    Transaction t(base);
    const Genre genre = ids.profil < 0 ? analyse.genre : verrouillerProfil(t, ids);
    if (genre == Genre::ANS) {
        ids = enregistrerAudit(t, ids, analyse);
    } else {
        if (ids.profil < 0)
            ids.profil = ProjetsProfils_Creer(t, ids.projet, genre);
        enregistrerContenu(t, ids, genre, analyse);
    }
    ProjetsProfils_SetProgrammation(t, ids, analyse.programmation, maintenant);
    analyse.envoi.Enregistrer(t, ids);
    t.valider();
    return ids;
}

Analyse Analyse_Charger(SourceRequetes &base, const IdsRapport &ids)
{
    Analyse analyse;
    const Valeurs valeurs = Valeurs().entier("IDPROJET", ids.projet).entier("ID", ids.profil);
    TZeltoQuery profil = base.Open(SQL_gestionProjets::lire_profil, valeurs);
    if (!profil.suivante())
        throw Erreur(TextesErreurs::analyseDisparue());
    analyse.genre = genreProfil(profil.texte("typ"));
    analyse.nom = Profil_Nom(base, ids);
    analyse.releverPageRanks = profil.booleen("timer");
    if (analyse.genre == Genre::ANS) {
        analyse.audit = TProfilsAnalyseSite(base, ids);
    } else {
        analyse.contenu = Profil_ChargerDataset(base, ids);
        analyse.profondeur = analyse.contenu.profondeur;
        analyse.credits = analyse.contenu.vjxactif;
        const TGestionOptionAnalyse options(base, ids);
        analyse.lieu = options.GetOption(OPTION_LIEU);
        analyse.majestic = options.Existe("MAJESTICACTIF");
        analyse.ahrefs = options.Existe("AHREFSACTIF");
    }
    TZeltoQuery programme = base.Open(SQL_communs::lire_programmation, valeurs);
    analyse.programmation = Programmation::lire(programme.suivante() ? programme.texte("programmation") : QString());
    analyse.envoi.Charger(base, ids);
    return analyse;
}
