#pragma once

#include <QString>

// Whether the task server starts when the user logs in: an entry of his desktop's autostart folder.
bool LireDemarrageAuto();
void EcrireDemarrageAuto(bool actif);
QString fichierDemarrageAuto(); // each KORVEL_HOME has its own
