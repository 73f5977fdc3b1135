#pragma once

#include "collection/Travailleur.h"
#include "collection/engines/CaptchasMoteurs.h"
#include "projects/TGestionVJX.h"
#include "runtime/database/TGestionZeltoConnction.h"
#include "runtime/web/RequeteWeb.h"

struct ReglagesSpooler
{
    int maxEnVol = 10; // SPOOL_MAX_NB_PROCESS_CUSTOM
    QString urlVJX;    // the relay; empty: no query credits
    ParametresProxy proxy;

    // Milliseconds. Tests shorten them.
    int passe = 10'000, passeVide = 60'000;
    int relanceMin = 3'000, relanceMax = 10'000;
    int ecart = 3'600'000;
    int silence = 30'000;
};

// A family of search engines that is left alone for a while.
struct Tblacklistor
{
    QString cle; // family, "VJX" for the relay
    QString raison;
    QDateTime date; // since when
    QDateTime jusqua;
    QStringList moteurs; // names of its engines that wait, for TexteTaches[37]
};

class SpoolerMoteurs;

// Asks the search engines: rank tracking, competitors and index. One thread does the work.
class TSpoolerOR : public Travailleur
{
    Q_OBJECT
public:
    TSpoolerOR(TGestionZeltoConnction &base, const ReglagesSpooler &reglages, QObject *parent = nullptr);
    // What is in flight is given up and asked again at the next start.
    ~TSpoolerOR() override;

    // Once the engine descriptions stand. Requests that a crash left in flight wait again.
    void demarrer(std::shared_ptr<const DescriptionsMoteurs> moteurs);
    void definirProxy(const ParametresProxy &proxy);

    QString preparer(Transaction &transaction, const IdsRapport &ids, Genre genre) override;
    void reveiller() override;
    void arreterRapport(const IdsRapport &ids) override;
    bool estEnCours(const IdsRapport &ids) const override;
    void oublierIncidents(const IdsRapport &ids) override;

    // Lines for the task log since the last call, oldest first.
    QStringList prendreJournal();
    qint64 TotalOctetsRecus() const;
    QList<Tblacklistor> famillesEcartees() const;

    // The query credits as the relay told them last; inactive until its first answer.
    TGestionVJX credits() const;
    // Tells the relay what this workstation has planned; `creditsChanges` follows its answer.
    void envoyerIP(const QString &poste, int programmes);
    // Until the next start, all runs ask the engines directly.
    void suspendreCredits();

    // A wrong text brings a new captcha, a right one `captchaFini`.
    void repondreCaptcha(int id, const QString &texte);

signals:
    void captcha(CaptchaMoteur captcha);
    void captchaFini(int id); // answered, or given up by the engine's hour
    void ecartsChanges();
    void creditsChanges();

private:
    std::unique_ptr<SpoolerMoteurs> m_travail;
};
