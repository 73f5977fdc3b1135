#pragma once

#include "collection/AllureSite.h"
#include "collection/crawler/commun.h"
#include "runtime/database/TGestionZeltoConnction.h"

// The worker of site audits. It crawls one site at a time; a run that the user finishes early doesn't wait for that.
// Each Audit has a thread and connections of its own, so that this one is always free to stop it.
class TAnalyse_AnalyseDeSite_Chargeur : public Collecteur
{
    Q_OBJECT
public:
    static QStringList codes() { return {codeTache(Genre::ANS)}; }

    TAnalyse_AnalyseDeSite_Chargeur(TGestionZeltoConnction &base, const ReglagesCrawl &reglages);
    ~TAnalyse_AnalyseDeSite_Chargeur() override;

    QString preparer(Transaction &transaction, const IdsRapport &ids, Genre genre) override;

private:
    struct Execution;

    bool accueillir(const Tache &tache) override;
    void finir(const Tache &tache) override;
    void lacher(const IdsRapport &ids) override;
    Instant avancer() override;
    QString serveurAttendu(const IdsRapport &ids) override { return adresseSaisie(ids); }
    QString annoncerAttente(const IdsRapport &ids, const QString &raison) override;

    void lancer(const Tache &tache);
    void executer(Execution &execution);
    void signaler(Execution &execution, std::function<void()> ordre);
    void noterProgression(Execution &execution, PhaseAudit phase, int pourcent, const QString &detail);
    void apresUnePanne(IdsRapport ids, const QString &cause, bool passagere);
    void noterAttente(const IdsRapport &ids, const QString &cause);
    QString adresseSaisie(const IdsRapport &ids);
    QString ligneDuJournal(const IdsRapport &ids, const QString &texte);

    const ParamsConnexion m_connexion;
    const ReglagesCrawl m_reglages;
    std::vector<std::shared_ptr<Execution>> m_executions;
    // By project and analysis: the limits of a site are learned once, and not anew after each incident.
    std::map<std::pair<int, int>, AllureSite> m_allures;
    IdsRapport m_enPanne; // the last one whose statement failed,
    int m_pannes = 0;     // and how often
    // It isn't taken up before this, and the next wait lasts that long.
    Instant m_pasAvant = {};
    std::chrono::milliseconds m_pause = {};
};
