#pragma once

#include <QString>

// True when this user may write the machine's settings.
bool TestDroitsAdmin();

// Whether the task server starts when the user logs in: an entry of his desktop's autostart folder.
bool LireDemarrageAuto();
void EcrireDemarrageAuto(bool actif);
QString fichierDemarrageAuto(); // each KORVEL_HOME has its own
