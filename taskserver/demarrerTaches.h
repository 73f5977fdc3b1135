#pragma once

#include "collection/engines/DescriptionsMoteurs.h"

class TFormback;

// Two steps of the start. The first waits for the network: it belongs on a worker.
std::shared_ptr<const DescriptionsMoteurs> lireMoteurs(TFormback &b);
// Makes the workers that collect reports, the queue that gives them work, and its window.
void demarrerTaches(TFormback &b, std::shared_ptr<const DescriptionsMoteurs> moteurs);
