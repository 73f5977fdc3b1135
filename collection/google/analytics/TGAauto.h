#pragma once

#include "collection/TravailleurDeFond.h"
#include "collection/google/analytics/SiteMesure.h"

#include <set>

// The worker of task GA: fetches the weeks that the matched sites lack. What is done stands in the projects' tables, so
// a run that was cut off is simply made again.
class TGAauto : public TravailleurDeFond
{
    Q_OBJECT
public:
    // Closes the task's row and plans the next run, in the run's last transaction.
    using Finaliser = std::function<void(Transaction &, bool reussi)>;

    TGAauto(SourceRequetes &base, Finaliser finaliser, std::chrono::milliseconds pas = TAPIGoogleV3_http::PAS,
            std::shared_ptr<ControleReseau> reseau = {});
    ~TGAauto() override;

    QString preparer(Transaction &, const IdsRapport &, Genre) override;

signals:
    // The task's row is gone. `sites` counts those that the run dealt with, failures included.
    void fini(bool reussi, int sites);

private:
    struct Vue
    {
        QString id;
        QString refreshToken;
        int idapp;
        QString compte;
        QList<SiteMesure> sites = {};

        std::set<QDate, std::greater<>> semaines() const;
    };
    // What a run knows. It outlasts a database that is away.
    struct Course
    {
        std::set<std::tuple<QString, int, int>> traites;   // view, project, site
        QHash<QString, TAPIGoogleV3_CompteGoogle> comptes; // by refresh token: each keeps its access token
        int fait = 0, total = 0;                           // weeks
        bool reussie = true;
    };

    void relire() override;
    bool finir();
    QList<std::pair<Vue, SiteDeProjet>> resteATraiter(SourceRequetes &base) const;
    QList<Vue> preparerVues();
    void recuperer(Vue vue);
    QList<LigneVisites> demander(const Vue &vue, QDate lundi);
    bool surSite(const SiteDeProjet &site, const std::function<void()> &action);
    void echouer(const QString &site, const QString &cause);
    void progresser(int fait);

    SourceRequetes &m_base;
    const Finaliser m_finaliser;
    TAPIGoogleV3_http m_http;
    std::atomic<bool> m_lancee = false; // by this program: a row that another one left is queued again first
    Course m_course;
    // Since the last run without a failure: by view, project and site, the day on which all its weeks came. A run that
    // failed comes again every hour.
    std::map<std::tuple<QString, int, int>, QDate> m_completes;
};
