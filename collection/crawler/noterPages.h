#pragma once

#include "collection/crawler/commun.h"

using Progression = std::function<void(PhaseAudit phase, int pourcent, const QString &detail)>;

// Writes the LinkRank and the click depth of every page of a crawl whose links are complete.
void noterPages(Transaction &t, const IdsRapport &ids, const Progression &progression);
