#include "tests/world/projetEssai.h"

#include "projects/Analyse.h"
#include "projects/TGestionProjets.h"

static int creerProjet(SourceRequetes &base)
{
    QString nom = ProjetEssai::NOM;
    for (int n = 2; Projet_NomExiste(base, nom); ++n)
        nom = QString("%1 %2").arg(ProjetEssai::NOM).arg(n);
    return Projet_Creer(base, nom);
}

static Analyse analyseDesSites(Genre genre, const QString &nom, const QList<int> &moteurs)
{
    Analyse analyse;
    analyse.genre = genre;
    analyse.nom = nom;
    analyse.profondeur = ProjetEssai::PROFONDEUR;
    for (const int idor : moteurs)
        analyse.contenu.moteurs.append({.id = idor, .nom = {}, .choisi = true});
    for (const QString &site : ProjetEssai::SITES)
        analyse.contenu.urls.append({.id = -1, .url = site, .propr = site == ProjetEssai::SITES.first()});
    return analyse;
}

QList<IdsRapport> semerProjetEssai(SourceRequetes &base)
{
    Transaction t(base);
    const int projet = creerProjet(t);
    QList<IdsRapport> analyses;
    for (const auto &[genre, titre] : {std::pair(Genre::POS, "Positions"), std::pair(Genre::LEAD, "Concurrents"),
                                       std::pair(Genre::PRES, "Indexation")}) {
        Analyse analyse = analyseDesSites(genre, titre, ProjetEssai::MOTEURS);
        for (const QString &mot : ProjetEssai::MOTS_CLES)
            analyse.contenu.motsCles.append({.id = -1, .mc = mot, .choisi = true});
        analyses.append(Analyse_Enregistrer(t, {projet}, analyse));
    }
    t.valider();
    return analyses;
}

IdsRapport semerProjetLiens(SourceRequetes &base)
{
    Analyse analyse = analyseDesSites(Genre::NOT, "Backlinks", {MOTEUR_SEARCH_CONSOLE, MOTEUR_MAJESTIC, MOTEUR_AHREFS});
    analyse.majestic = analyse.ahrefs = true;
    Transaction t(base);
    const IdsRapport ids = Analyse_Enregistrer(t, {creerProjet(t)}, analyse);
    t.valider();
    return ids;
}
