#pragma once

#include "taskserver/NouveauxMoteurs.h"

class TFormback;
struct ServicesConsole;

// A step of the start: makes the workers that collect reports, the queue that gives them work, and its window. The
// engines are asked as `moteurs` describes them, until `nouveaux` brings others.
void demarrerTaches(TFormback &b, const NouveauxMoteurs::Moteurs &moteurs, const NouveauxMoteurs &nouveaux);

// What a command of the console gets of the task server, as far as that one has started. On the main thread.
ServicesConsole servicesConsole(TFormback &b);
