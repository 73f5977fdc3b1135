#pragma once

#include <QString>

class TFormProjet;

enum ActionProfil {
    ACTION_EXECUTER = 0,
    ACTION_PARAMETRER = 1,
    ACTION_PLANIFIER = 2,
    ACTION_SUPPRIMER = 5,
    ACTION_OUVRIR = 6, // profile -1: the dashboard
    ACTION_FERMER = 7,
    ACTION_SUPPRIMER_RELEVES = 16,
};

// What can be done with an analysis of the open project.
struct ActionDuProfil
{
    int action;
    void (*faire)(TFormProjet &fenetre, const struct IdsRapport &ids, const QString &texte);
};
const ActionDuProfil *actionDuProfil(int action);
