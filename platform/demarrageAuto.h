#pragma once

#include <QString>

// Whether the task server starts when the user logs in: an entry of his desktop's autostart folder.
bool LireDemarrageAuto();
void EcrireDemarrageAuto(bool actif);
// Leads an entry to this suite that names another one's program, as in a home folder that was copied to a new name.
void CorrigerDemarrageAuto();
QString fichierDemarrageAuto(); // each KORVEL_HOME has its own
