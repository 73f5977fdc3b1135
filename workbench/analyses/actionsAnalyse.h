#pragma once

#include "projects/constantes.h"

class TFormProjet;

// What the user does with the analyses of the open project, and with the project itself.

void creerAnalyse(TFormProjet &fenetre, Genre genre);
void executerAnalyse(TFormProjet &fenetre, const IdsRapport &ids);
void parametrerAnalyse(TFormProjet &fenetre, const IdsRapport &ids);
void planifierAnalyse(TFormProjet &fenetre, const IdsRapport &ids);
void supprimerAnalyse(TFormProjet &fenetre, const IdsRapport &ids);

void gererGroupes(TFormProjet &fenetre);
void ouvrirOptionsProjet(TFormProjet &fenetre);
