#pragma once

#include "projects/Programmation.h"
#include "projects/TInfoEnvoisAutomatiqueMail.h"
#include "projects/TProfilsAnalyseSite.h"
#include "querystores/TdatasetOR.h"

// All that the user sets for an analysis. Kind ANS takes `audit`, the others what stands before it.
struct Analyse
{
    Genre genre = Genre::POS; // of a new analysis; a stored one keeps its own
    QString nom;
    int profondeur = 30; // -1: stays as it is
    bool releverPageRanks = false;
    TdatasetOR contenu;                    // keywords, sites and engines
    bool majestic = false, ahrefs = false; // backlinks: the outside sources
    bool credits = false;
    QString lieu, pays = "FR";    // with credits: where the engines are asked
    bool ponderationAuto = false; // by search volumes, unless by hand
    TProfilsAnalyseSite audit;
    bool pondereeALaMain() const; // somebody typed a keyword with a weight

    Programmation programmation;
    TInfoEnvoisAutomatiqueMail envoi;
};

// Stores an analysis whole, or nothing of it, and plans its runs. Without a profile id it is a new one.
// Returns its ids. The task server then has to read its queue again (message 04).
IdsRapport Analyse_Enregistrer(SourceRequetes &base, IdsRapport ids, const Analyse &analyse,
                               const QDateTime &maintenant = QDateTime::currentDateTime());

// The same as it is stored, for changing it. Keywords carry no weights, so that saving them again changes none.
Analyse Analyse_Charger(SourceRequetes &base, const IdsRapport &ids);
