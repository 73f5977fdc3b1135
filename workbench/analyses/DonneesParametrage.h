#pragma once

#include "workbench/setup/MoyensLivraison.h"
#include "workbench/setup/TFrameORMCVJX.h"

// All that the settings of an analysis are shown from, read in a job before the popup opens.
struct DonneesParametrage
{
    // A new analysis of a project, or a stored one.
    static DonneesParametrage Creation(SourceRequetes &base, int idProjet, Genre genre);
    static DonneesParametrage Modification(SourceRequetes &base, const IdsRapport &ids);

    bool creation() const { return ids.profil == -1; }

    IdsRapport ids;
    Analyse analyse;
    QString sitePrincipal;
    OffreMoteurs offre;
    MoyensLivraison moyens;
    bool majestic = false, ahrefs = false; // the outside sources can be used
};

enum class Enregistrement { FAIT, ANALYSE_EN_COURS };
// Stores the analysis as the user set it, and queues a run of it, or does neither.
Enregistrement EnregistrerParametrage(SourceRequetes &base, const IdsRapport &ids, Analyse analyse, bool executer);
