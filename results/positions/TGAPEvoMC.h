#pragma once

#include "runtime/database/SourceRequetes.h"

enum class MesureAnalytics { Visites = 0, Conversions = 1, ChiffreAffaires = 2 };

// A week, from its first day.
struct TGAUneEvoMC
{
    QDate dateDebut;
    int nbVisites = 0;
    int nbObjectifs = 0;
    double chiffreAffaires = 0;
    bool clics = false; // as in TGAPUneValeur

    double valeur(MesureAnalytics mesure) const;
};

// The weeks that brought one site visits by one keyword on one engine, oldest first.
QList<TGAUneEvoMC> TGAPEvoMC(SourceRequetes &base, int idProjet, int idOr, int idMc, int idUrl);
