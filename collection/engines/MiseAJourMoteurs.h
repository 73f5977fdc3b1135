#pragma once

#include "collection/engines/DescriptionsMoteurs.h"
#include "runtime/database/SourceRequetes.h"
#include "runtime/web/ControleReseau.h"

std::shared_ptr<const DescriptionsMoteurs> moteursLivres();

// The last file received, unless the shipped one is newer or the machine's settings name no address any more.
std::shared_ptr<const DescriptionsMoteurs> moteursConnus();

// What the address in the machine's settings (URLMOTEURS) serves, which is kept for the next starts. None without an
// address; throws when it can't be had or read, or is older than the shipped one. It waits for the network.
std::shared_ptr<const DescriptionsMoteurs> telechargerMoteurs(const ParametresProxy &proxy, ControleReseau &reseau);

// Brings the table of engines up to date: those of the file come in or are renamed, those that left it lose their
// flags. Scores belong to the user.
void enregistrerMoteurs(SourceRequetes &base, const DescriptionsMoteurs &moteurs);
