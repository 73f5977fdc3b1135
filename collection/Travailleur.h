#pragma once

#include "projects/constantes.h"
#include "runtime/database/SourceRequetes.h"

#include <QObject>

// What the task server knows of a worker: whatever collects the data of running reports, on threads of its own.
// All calls may come from any thread and return at once. Signals are emitted on the worker's thread.
class Travailleur : public QObject
{
    Q_OBJECT
public:
    using QObject::QObject;

    // The worker's share of the start of a run, in the launcher's transaction: the report and its copied lists
    // stand, the task row has its `idr`. Writes what there is to fetch and returns the task's first step.
    virtual QString preparer(Transaction &transaction, const IdsRapport &ids, Genre genre) = 0;

    // Looks for work at once: a run was started, resumed, restarted or finished early, and that is committed.
    virtual void reveiller() = 0;

    // Lets go of a report. Write first what keeps the worker from taking it up again (pause, step).
    // `libere` follows, at once when nothing of the report is under way; nothing of it is written afterwards.
    virtual void arreterRapport(const IdsRapport &ids) = 0;
    // True while something of the report is under way, or still being stopped.
    virtual bool estEnCours(const IdsRapport &ids) const = 0;

    // For the restart after an incident: what the report waits for may be asked again. Looks for work too.
    virtual void oublierIncidents(const IdsRapport &ids) = 0;

signals:
    void libere(IdsRapport ids);
    // The task row has this step already.
    void etape(IdsRapport ids, QString etape);
    // For workers whose progress is not counted from the tables: `valeur` percent of a phase.
    void progression(IdsRapport ids, QString etat, int valeur, int phase);
    // Everything is fetched and the task stands at step FI: the report can be closed. Comes again at each pass,
    // until the task row is gone.
    void collecte(IdsRapport ids);
    // No query credit is left. The task row is paused already.
    void creditsEpuises(IdsRapport ids);
};
