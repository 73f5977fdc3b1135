#pragma once

#include "collection/JournalPages.h"
#include "collection/backlinks/LecturePages.h"
#include "collection/backlinks/RequetesSources.h"

// Collects backlinks: the sources name the pages that link to the watched sites, then each page is read and the links
// that are really there are kept. All that it has done stands in the report's tables, so it goes on from any point.
class TAnalyse_BackLink : public Collecteur
{
    Q_OBJECT
public:
    using Sources = std::map<int, std::shared_ptr<SourceLiens>>; // by engine id; any other is set up for no site

    explicit TAnalyse_BackLink(SourceRequetes &base, const ReglagesLiens &reglages = {}, Sources sources = toutes());
    ~TAnalyse_BackLink() override;

    static QStringList codes(); // of its tasks
    static Sources toutes();

    QString preparer(Transaction &transaction, const IdsRapport &ids, Genre genre) override;

private:
    struct Rapport
    {
        IdsRapport ids;
        TdatasetOR contenu; // sources and sites
        std::unique_ptr<RequetesSources> requetes = {};
        std::unique_ptr<LecturePages> lecture = {}; // once no request is left
        bool annonce = false;                       // the task stands at step OR
        bool incomplet = false;                     // some request was given up
        Instant pasAvant = {};                      // after a failure of the database
    };

    bool accueillir(const Tache &tache) override;
    void finir(const Tache &tache) override;
    Instant avancer() override;
    void lacher(const IdsRapport &ids) override;
    void conclure() override;
    QString serveurAttendu(const IdsRapport &ids) override;
    QString annoncerAttente(const IdsRapport &ids, const QString &raison) override;

    // Runs `action` unless the report has to wait, and makes it wait when that fails. The report may go meanwhile.
    void tenter(Rapport &rapport, const std::function<void()> &action);
    void servir(Rapport &rapport);
    void interrogerSources();
    void commencerLecture(Rapport &rapport);
    void lancerPages();
    void clore(const Rapport &rapport);
    void attendreReseau(const Rapport &rapport, const QString &raison);
    void noterAppel(int idor, const AppelSource &appel);

    const ReglagesLiens m_reglages;
    const Sources m_sources;
    QHash<int, QString> m_noms; // of the sources
    JournalPages m_journal;
    PlacesPages m_places;
    std::list<Rapport> m_rapports; // the one that was served last stands at the end
};
