#pragma once

#include "collection/engines/DescriptionsMoteurs.h"

class TFormback;
struct ServicesConsole;

// Two steps of the start. The first waits for the network: it belongs on a worker.
std::shared_ptr<const DescriptionsMoteurs> lireMoteurs(TFormback &b);
// Makes the workers that collect reports, the queue that gives them work, and its window.
void demarrerTaches(TFormback &b, std::shared_ptr<const DescriptionsMoteurs> moteurs);

// What a command of the console gets of the task server, as far as that one has started. On the main thread.
ServicesConsole servicesConsole(TFormback &b);
