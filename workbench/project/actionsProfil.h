#pragma once

class TFormProjet;
struct IdsRapport;

enum ActionProfil {
    ACTION_EXECUTER = 0,
    ACTION_PARAMETRER = 1,
    ACTION_PLANIFIER = 2,
    ACTION_SUPPRIMER = 5,
    ACTION_OUVRIR = 6, // profile -1: the dashboard
    ACTION_FERMER = 7,
    ACTION_SUPPRIMER_RELEVES = 16,
};

// Does that with an analysis of the open project.
void faireActionProfil(TFormProjet &fenetre, const IdsRapport &ids, ActionProfil action);
