#pragma once

class TFormProjet;

// What an entry of the main menu does (ActionPrincipale); the buttons of the tab strip do the same. An entry without a
// row is disabled.
struct ActionDuMenu
{
    int action;
    bool (*possible)(const TFormProjet &fenetre);
    void (*faire)(TFormProjet &fenetre);
};
const ActionDuMenu *actionDuMenu(int action);

bool menuPossible(const TFormProjet &fenetre, int action);
