#pragma once

#include "projects/constantes.h"

class TFormProjet;

// What the user does with the analyses of the open project, and with the project itself.

void creerAnalyse(TFormProjet &fenetre, Genre genre);
void executerAnalyse(TFormProjet &fenetre, const IdsRapport &ids);
void parametrerAnalyse(TFormProjet &fenetre, const IdsRapport &ids);
void planifierAnalyse(TFormProjet &fenetre, const IdsRapport &ids);
void supprimerAnalyse(TFormProjet &fenetre, const IdsRapport &ids);

void gererGroupes(TFormProjet &fenetre, bool pages = false); // opens on the keyword groups or the page groups
void ouvrirOptionsProjet(TFormProjet &fenetre);
