#pragma once

#include "projects/constantes.h"
#include "runtime/database/SourceRequetes.h"
#include "runtime/web/RequeteWeb.h"

#include <QDateTime>
#include <QMutex>
#include <QObject>

#include <atomic>

// Of a row of commun.tache.
IdsRapport idsDeLaTache(const TZeltoQuery &tache);

// What the task server knows of a worker: whatever collects the data of running reports, on threads of its own.
// All calls may come from any thread and return at once. Signals are emitted on the worker's thread.
class Travailleur : public QObject
{
    Q_OBJECT
public:
    using QObject::QObject;

    // Once, when its signals are connected.
    virtual void demarrer() {}

    // The worker's share of the start of a run, in the launcher's transaction: the report and its copied lists
    // stand, the task row has its `idr`. Writes what there is to fetch and returns the task's first step.
    virtual QString preparer(Transaction &transaction, const IdsRapport &ids, Genre genre) = 0;

    // Looks for work at once: a run was started, resumed, restarted or finished early, and that is committed.
    virtual void reveiller() = 0;

    // Lets go of a report. Write first what keeps the worker from taking it up again (pause, step).
    // `libere` follows, at once when nothing of the report is under way; nothing of it is written afterwards.
    virtual void arreterRapport(const IdsRapport &ids) = 0;
    // The same for a pause. A worker that lets what is paid for end first answers false: nobody waits for it.
    virtual bool suspendreRapport(const IdsRapport &ids)
    {
        arreterRapport(ids);
        return true;
    }
    // True while something of the report is under way, or still being stopped.
    virtual bool estEnCours(const IdsRapport &ids) const = 0;

    // For the restart after an incident: what the report waits for may be asked again. Looks for work too.
    virtual void oublierIncidents(const IdsRapport &ids) = 0;

    // The user's proxy, for the requests to come.
    void definirProxy(const ParametresProxy &proxy);
    ParametresProxy proxy() const;

    // A line for the task log; the time is put before it.
    void journaliser(const QString &texte);
    // The same for a line that tells the time itself.
    void ajouterAuJournal(const QString &ligne);
    // The lines since the last call, oldest first.
    QStringList prendreJournal();

    void compterOctets(qint64 recus) { m_octets += recus; }
    qint64 TotalOctetsRecus() const { return m_octets; }

    // When the report should be collected, from workers that know more than its percentage; invalid while it is too
    // early to tell.
    virtual std::optional<QDateTime> finPrevue(const IdsRapport &) const { return {}; }

signals:
    void libere(IdsRapport ids);
    // The task row has this step already.
    void etape(IdsRapport ids, QString etape);
    // For workers whose progress is not counted from the tables: `valeur` percent of a phase.
    void progression(IdsRapport ids, QString etat, int valeur, int phase);
    // Everything is fetched and the task stands at step FI: the report can be closed. Comes again at each pass,
    // until the task row is gone.
    void collecte(IdsRapport ids);
    // The run has collected nothing that a report could show: it is to be deleted, and its schedule goes on.
    void sansObjet(IdsRapport ids);
    // No query credit is left. The task row is paused already.
    void creditsEpuises(IdsRapport ids);

private:
    std::atomic<qint64> m_octets = 0;
    mutable QMutex m_verrou; // guards what follows
    ParametresProxy m_proxy;
    QStringList m_journal;
};
