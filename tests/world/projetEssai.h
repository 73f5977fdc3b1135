#pragma once

#include "projects/constantes.h"
#include "runtime/database/SourceRequetes.h"

#include <QList>
#include <QStringList>

// The project that the test world's search engines know: `semer --monde` sows it, `/attendu` tells its positions.
namespace ProjetEssai {
inline const char NOM[] = "Monde d'essai";
constexpr int PROFONDEUR = 30;
inline const QList<int> MOTEURS = {53, 7, 8};

// The first one is the project's own.
inline const QStringList SITES = {"http://www.chaussures-essai.fr", "https://marche-essai.fr",
                                  "http://*.montagne-essai.fr"};

// The engines find nothing for the last one.
inline const QStringList MOTS_CLES = {
    "chaussures de marche", "randonnée", "thé & café", "sac à dos", "tente 2 places", "l'été en Savoie",
    "bâton de marche",      "gourde",    "carte IGN",  "refuge",    "boussole",       "mot sans résultat"};
} // namespace ProjetEssai

// Makes it: one analysis of each kind that asks the engines (rank tracking, competitors, index), without reports.
QList<IdsRapport> semerProjetEssai(SourceRequetes &base);
// A project with the same sites and one backlink analysis, both services ticked.
IdsRapport semerProjetLiens(SourceRequetes &base);
