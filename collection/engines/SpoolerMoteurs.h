#pragma once

#include "collection/JournalPages.h"
#include "collection/SitesSuivis.h"
#include "collection/engines/AnalyseurPage.h"
#include "collection/engines/CaptchasMoteurs.h"
#include "collection/engines/RelaisVJX.h"
#include "collection/engines/TSpoolerOR.h"

#include <QMutex>
#include <QSet>

#include <atomic>
#include <chrono>
#include <deque>
#include <list>
#include <thread>

// The thread of TSpoolerOR. All that has no lock belongs to it alone; other threads hand it orders.
class SpoolerMoteurs
{
public:
    using Horloge = std::chrono::steady_clock;
    using Instant = Horloge::time_point;

    SpoolerMoteurs(TSpoolerOR &facade, TGestionZeltoConnction &base, const ReglagesSpooler &reglages);
    ~SpoolerMoteurs();
    void demarrer(std::shared_ptr<const DescriptionsMoteurs> moteurs);

    // Runs on the spooler's thread, soon.
    void ordonner(std::function<void()> ordre);

    // Orders.
    void relire() { m_prochainePasse = {}; }
    void definirProxy(const ParametresProxy &proxy) { m_reglages.proxy = proxy; }
    void arreter(const IdsRapport &ids);
    void oublierIncidents(const IdsRapport &ids);
    void envoyerIP(const QString &poste, int programmes);
    void suspendreCredits();
    void repondreCaptcha(int id, const QString &texte) { m_captchas.repondre(id, texte); }

    // Any thread.
    void occuper(const IdsRapport &ids, int nombre);
    bool estOccupe(const IdsRapport &ids) const;
    std::shared_ptr<const DescriptionsMoteurs> moteurs() const;
    QStringList prendreJournal() { return m_journal.prendre(); }
    QList<Tblacklistor> ecarts() const;
    TGestionVJX credits() const { return m_relais.credits(); }
    qint64 octets() const { return m_octets; }

private:
    // The engines of a family, or the relay, wait in one line.
    struct File
    {
        int numero = 0;
        QString cle;
        bool relais = false;
        int credit = 500;
        int enVol = 0, prises = 0;
        int echecsDeSuite = 0;
        bool sure = false; // its last request ended well
        Instant pasAvant, ecarteeJusqua;
        QString raison;
        QDateTime date;
        CookiesWeb cookies;
    };
    struct Rapport
    {
        IdsRapport ids;
        Genre genre = Genre::POS;
        bool demarre = false; // a request was sent
        bool relais = false, sansCredit = false;
        QString lieu;
        SitesSuivis sites;
        QHash<File *, QList<qint64>> moteurs; // engines that may still have waiting requests
        int prises = 0;
        Instant pasAvant; // its tables didn't answer
    };
    struct Requete
    {
        Rapport *rapport = nullptr;
        File *file = nullptr;
        const MoteurDecrit *moteur = nullptr;
        qint64 idu = 0;
        int profondeur = 0;
        QString pays, element, motCle;
        AdressePage adresse;
        int page = 1, erreurs = 0, volume = -3;
        qint64 annonce = -1;
        Instant pasAvant;
        RequetesWeb::Poignee enVol = nullptr;
        QList<ResultatPage> resultats;
        QSet<QString> vues;
        QString etat; // once it is over
    };

    void executer();
    void executerOrdres();
    void attendre();

    void relireTaches();
    void accueillir(const IdsRapport &ids, Genre genre, bool demarre);
    void congedier(Rapport &rapport);
    void prendreRequetes();
    void prendreRequetes(Rapport &rapport);
    void controlerFin(Rapport &rapport);
    void annoncerEtape(const Rapport &rapport, const QString &etape);

    void envoyerRequetes();
    RequeteWeb preparer(const QString &adresse) const;
    bool peutPartir(const Requete &requete, Instant maintenant) const;
    void envoyer(Requete &requete);
    void recevoir(Requete &requete, ReponseWeb &&reponse);
    void lirePage(Requete &requete, const PageMoteur &page);
    void erreurPage(Requete &requete, const QString &raison, bool derniere = false);
    void terminer(Requete &requete, const char *etat);
    void ecrireFinies();
    void ecrire(std::list<Requete> &requetes);
    void ecrireResultats(const std::list<Requete> &requetes);
    void lacher(const Requete &requete);
    void remettre(const Requete &requete);
    void rendre(const std::function<bool(const Requete &)> &choisir);
    void rendreRetard();

    File *file(const QString &cle, bool relais = false);
    void ecarter(File &file, const QString &raison);
    void liberer(File &file);
    void libererMoteurs(const IdsRapport &ids);
    void reprendreIncidents(const FamilleMoteurs &famille);
    void publierEcarts();

    TSpoolerOR &m_facade;
    TGestionZeltoConnction &m_base;
    ReglagesSpooler m_reglages;
    RelaisVJX m_relais;

    std::list<Rapport> m_rapports; // the one that took requests last stands at the end
    std::list<Requete> m_requetes, m_finies;
    std::list<File> m_files;
    QSet<std::pair<int, int>> m_incidents; // reports that stand still, by project and id
    RequetesWeb m_requetesWeb;             // goes before the cookies of the families
    CaptchasMoteurs m_captchas;
    QHash<int, QList<qint64>> m_aRendre;        // by project: the database was gone
    QHash<std::pair<int, qint64>, int> m_refus; // of the database to store a request, by project and request
    JournalPages m_journal;
    Instant m_prochainePasse, m_prochaineRecharge, m_baseAbsente;
    bool m_placesRendues = false;

    mutable QMutex m_verrou; // guards what follows
    std::deque<std::function<void()>> m_ordres;
    std::shared_ptr<const DescriptionsMoteurs> m_moteurs;
    QHash<std::pair<int, int>, int> m_occupes; // requests and stops under way, by project and report
    QList<Tblacklistor> m_ecarts;

    std::atomic<qint64> m_octets = 0;
    std::atomic<bool> m_fin = false;
    std::thread m_fil;
};
