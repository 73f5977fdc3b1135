#pragma once

#include "collection/Travailleur.h"
#include "collection/temps.h"
#include "runtime/web/RequetesWeb.h"

#include <QThread>

#include <deque>

// A worker with a thread of its own. The thread sleeps until an order, the answer to a web request or an instant that
// the worker named wakes it. Each turn is: the orders, the answers, relire() when a look is due, avancer().
//
// All that is protected belongs to that thread, unless it says otherwise. What throws there is logged and taken for the
// database being away: orders and answers go on, relire() and avancer() wait two seconds, a failed look is made again.
class TravailleurDeFond : public Travailleur
{
    Q_OBJECT
public:
    // `nom` stands in the log.
    explicit TravailleurDeFond(const QString &nom);
    ~TravailleurDeFond() override;

    void demarrer() override;
    // Interrupts the thread (QThread::requestInterruption) and waits for its end. The thread uses the members of the
    // derived class: that one's destructor calls this first.
    void arreter();

    // A task of the server needs nothing prepared, and starts at step ENCRS.
    QString preparer(Transaction &transaction, const IdsRapport &ids, Genre genre) override;
    void reveiller() override;
    void arreterRapport(const IdsRapport &ids) override;
    bool estEnCours(const IdsRapport &ids) const override;
    void oublierIncidents(const IdsRapport &ids) override;

protected:
    // Looks for work: at the start, after reveiller(), and when relireDans() asked for it. It may do the work too.
    virtual void relire() = 0;
    // Moves on what is under way, and returns when it wants its next turn at the latest.
    virtual Instant avancer() { return JAMAIS; }
    // While false, only orders and answers go on. reveiller() ends that.
    virtual bool peutAvancer() const { return true; }
    // Gives up what is under way for a report that it holds, and waits for its helper threads. The report is released
    // afterwards. Comes for arreterRapport(), and for each report when the thread ends.
    virtual void lacher(const IdsRapport &) {}
    // A report starts again after an incident: what it waited for may be asked again. A look follows.
    virtual void apresIncident(const IdsRapport &) {}
    // The thread's last act.
    virtual void conclure() {}

    // Any thread: runs `ordre` on the worker's, at its next turn. Orders that wait at the end are dropped.
    void ordonner(std::function<void()> ordre);
    // The next look comes after this time at the latest.
    void relireDans(std::chrono::milliseconds delai);
    // Answers to these wake the thread.
    RequetesWeb &requetesWeb() { return m_requetesWeb; }

    // Hold a report before anything of it is written: whoever pauses or deletes it then waits for its release.
    // False when it is being stopped: leave it alone.
    bool tenir(const IdsRapport &ids);
    void relacher(const IdsRapport &ids);
    QList<IdsRapport> tenus() const;
    // lacher(), then relacher(); nothing when the report isn't held.
    void congedier(IdsRapport ids);

    // Any thread. Long work asks now and then: true when the report, or the whole worker, is to stop.
    bool doitCesser(const IdsRapport &ids) const;
    bool doitCesser() const { return m_fin; }

    // Any thread. Logs what `action` throws; false then.
    bool essayer(const std::function<void()> &action) const;
    const QString &nom() const { return m_nom; }

private:
    void executer();
    void executerOrdres();
    Instant faireUnTour();

    const QString m_nom;
    RequetesWeb m_requetesWeb;
    Instant m_prochainePasse, m_finDePause;

    mutable QMutex m_verrou; // guards what follows
    std::deque<std::function<void()>> m_ordres;
    QList<IdsRapport> m_tenus, m_arrets;

    std::atomic<bool> m_fin = false;
    std::unique_ptr<QThread> m_fil;
};
