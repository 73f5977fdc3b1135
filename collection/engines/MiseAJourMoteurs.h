#pragma once

#include "collection/engines/DescriptionsMoteurs.h"
#include "runtime/database/SourceRequetes.h"
#include "runtime/web/RequeteWeb.h"

#include <functional>

// At the start of the task server: takes the engine descriptions of the address that the machine's settings name
// (URLMOTEURS), else the newer one of the last file received and the shipped one, and brings the engine table up to
// date. `annoncer` gets the texts to show meanwhile. It waits for the network, `pause` milliseconds between two
// attempts: no call for the main thread.
std::shared_ptr<const DescriptionsMoteurs> MettreAJourMoteurs(SourceRequetes &base, const ParametresProxy &proxy = {},
                                                              const std::function<void(QString)> &annoncer = {},
                                                              int pause = 10'000);

std::shared_ptr<const DescriptionsMoteurs> moteursLivres();

// Engines of the file come in or are renamed, those that left it lose their flags. Scores belong to the user.
void enregistrerMoteurs(SourceRequetes &base, const DescriptionsMoteurs &moteurs);
