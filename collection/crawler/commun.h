#pragma once

#include "collection/Collecteur.h"
#include "platform/Erreur.h"

#include <QThread>

// What all the steps of an audit share.

// Tests shorten them.
struct ReglagesCrawl
{
    int delai = 10'000;                   // milliseconds for one whole answer
    QList<int> attentes = {1'000, 3'000}; // before each further attempt
    int patience = 600'000;               // milliseconds that the site may refuse on end
    int convalescence = 120'000;          // that a site in trouble is given, or many pages in error
    int portion = 5'000;                  // rows read at a time
    int motsEnMemoire = 1'000'000;        // further ones get their number after the crawl
    PassesCollecteur passes = {};
};

// The site keeps the audit from going on. The text gives the reason, for the task log.
class IncidentAudit : public Erreur
{
public:
    using Erreur::Erreur;
};

// The network keeps it from going on: nothing that it has answered is kept.
class AttenteReseau : public Erreur
{
public:
    using Erreur::Erreur;
};

// The audit is to stop: its thread unwinds, and nothing more is written.
struct AuditArrete
{
};

inline void verifierArret()
{
    if (QThread::currentThread()->isInterruptionRequested())
        throw AuditArrete();
}

// The numbers are those that the task server and the module know.
enum class PhaseAudit { Crawl, Preparation, Pages, Mots, Liens, LinkRank, Profondeur, Sortants };

// Told how many percent of a phase are done.
using Avancement = std::function<void(int pourcent)>;
