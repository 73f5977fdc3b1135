#include "tests/world/projetEssai.h"

#include "projects/Analyse.h"
#include "projects/TGestionProjets.h"

QList<IdsRapport> semerProjetEssai(SourceRequetes &base)
{
    Transaction t(base);
    QString nom = ProjetEssai::NOM;
    for (int n = 2; Projet_NomExiste(t, nom); ++n)
        nom = QString("%1 %2").arg(ProjetEssai::NOM).arg(n);
    const int projet = Projet_Creer(t, nom);
    QList<IdsRapport> analyses;
    for (const auto &[genre, titre] : {std::pair(Genre::POS, "Positions"), std::pair(Genre::LEAD, "Concurrents"),
                                       std::pair(Genre::PRES, "Indexation")}) {
        Analyse analyse;
        analyse.genre = genre;
        analyse.nom = titre;
        analyse.profondeur = ProjetEssai::PROFONDEUR;
        for (const int idor : ProjetEssai::MOTEURS)
            analyse.contenu.moteurs.append({.id = idor, .nom = {}, .choisi = true});
        for (const QString &site : ProjetEssai::SITES)
            analyse.contenu.urls.append({.id = -1, .url = site, .propr = site == ProjetEssai::SITES.first()});
        for (const QString &mot : ProjetEssai::MOTS_CLES)
            analyse.contenu.motsCles.append({.id = -1, .mc = mot, .choisi = true});
        analyses.append(Analyse_Enregistrer(t, {projet}, analyse));
    }
    t.valider();
    return analyses;
}
