#pragma once

#include "collection/AnalyseurPage.h"
#include "collection/SitesSuivis.h"
#include "collection/TSpoolerOR.h"

#include <QMutex>
#include <QSet>

#include <atomic>
#include <chrono>
#include <deque>
#include <list>
#include <thread>
#include <unordered_map>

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
    void repondreCaptcha(int id, const QString &texte);

    // Any thread.
    void occuper(const IdsRapport &ids, int nombre);
    bool estOccupe(const IdsRapport &ids) const;
    std::shared_ptr<const DescriptionsMoteurs> moteurs() const;
    QStringList prendreJournal();
    QList<Tblacklistor> ecarts() const;
    TGestionVJX credits() const;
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
        Instant pasAvant, ecarteeJusqua;
        QString raison;
        QDateTime date;
        void *cookies = nullptr; // CURLSH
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
        void *enVol = nullptr;
        QList<ResultatPage> resultats;
        QSet<QString> vues;
        QString etat; // once it is over
    };
    struct EnVol
    {
        RequeteWeb web;
        std::function<void(ReponseWeb &&)> suite;
    };
    struct Captcha
    {
        File *file = nullptr;
        const MoteurDecrit *moteur = nullptr;
        FormulairePage formulaire;
        QString champTexte, page;
        QByteArray image;
    };
    struct PageDemandee
    {
        QDateTime date;
        int page, idor, code;
    };

    void executer();
    void executerOrdres();
    void lireReponses();
    void attendre();

    void relireTaches();
    void accueillir(const IdsRapport &ids, Genre genre, bool demarre);
    void congedier(Rapport &rapport);
    void prendreRequetes();
    void prendreRequetes(Rapport &rapport);
    void controlerFin(Rapport &rapport);
    void annoncerEtape(const Rapport &rapport, const QString &etape);

    void envoyerRequetes();
    bool peutPartir(const Requete &requete, Instant maintenant) const;
    void envoyer(Requete &requete);
    void recevoir(Requete &requete, ReponseWeb &&reponse);
    void lirePage(Requete &requete, const PageMoteur &page);
    void erreurPage(Requete &requete, const QString &raison);
    void terminer(Requete &requete, const char *etat);
    void ecrireFinies();
    void ecrire(const Requete &requete);
    void lacher(const Requete &requete);
    void remettre(const Requete &requete);
    void rendre(const std::function<bool(const Requete &)> &choisir);
    void rendreRetard();
    void noter(const Requete &requete, const ReponseWeb &reponse, const QString &etat);
    void noterPages();

    File *file(const QString &cle, bool relais = false);
    void ecarter(File &file, const QString &raison);
    void liberer(File &file);
    void publierEcarts();

    void *demander(RequeteWeb web, std::function<void(ReponseWeb &&)> suite, const File *file = nullptr);
    void abandonner(void *poignee);
    void demanderCaptcha(File &file, const MoteurDecrit &moteur, const PageMoteur &page, const QString &adresse,
                         int id = 0);
    void montrerCaptcha(int id);
    void noterSolde(const ReponseWeb &reponse);
    QString adresseRelais(const Requete &requete) const;

    TSpoolerOR &m_facade;
    TGestionZeltoConnction &m_base;
    ReglagesSpooler m_reglages;
    void *m_multi = nullptr; // CURLM

    std::list<Rapport> m_rapports; // the one that took requests last stands at the end
    std::list<Requete> m_requetes, m_finies;
    std::list<File> m_files;
    std::unordered_map<void *, EnVol> m_enVol;
    std::unordered_map<int, Captcha> m_captchas;
    QHash<int, QList<qint64>> m_aRendre; // by project: the database was gone
    QList<PageDemandee> m_pages;
    int m_dernierCaptcha = 0;
    QString m_poste;
    Instant m_prochainePasse, m_prochaineRecharge, m_prochaineNote, m_baseAbsente;
    bool m_placesRendues = false;

    mutable QMutex m_verrou; // guards what follows
    std::deque<std::function<void()>> m_ordres;
    std::shared_ptr<const DescriptionsMoteurs> m_moteurs;
    QHash<std::pair<int, int>, int> m_occupes; // requests and stops under way, by project and report
    QStringList m_journal;
    QList<Tblacklistor> m_ecarts;
    TGestionVJX m_credits;

    std::atomic<qint64> m_octets = 0;
    std::atomic<bool> m_fin = false;
    std::thread m_fil;
};
