#pragma once

#include "projects/constantes.h"

class TFormProjet;

// What opens the popups of this folder from the main window.

void ouvrirSauvegarde(TFormProjet &fenetre, bool modeProjet, int idProjet = -1);
void ouvrirRestauration(TFormProjet &fenetre, bool modeProjet);
void ouvrirNettoyage(TFormProjet &fenetre);
void supprimerReleves(TFormProjet &fenetre, const IdsRapport &ids);
