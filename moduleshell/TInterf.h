#pragma once

#include "moduleshell/EcranModule.h"
#include "moduleshell/EnteteAnalyse.h"
#include "moduleshell/LigneModule.h"
#include "moduleshell/TRPGestionerEvent.h"

#include <QPointer>
#include <QTimer>

#include <thread>

class AttenteRapport;
class FenetreAncree;
class TFormSlave;
class TFrameAttendre;
class TFrametopAnalyse;
class TGestionZeltoConnction;
class TpopupExportation;

// The window of every module program, docked in the workbench: the header over the program's screen. It carries out
// what the workbench says.
class TInterf : public QWidget, private ServicesModule
{
    Q_OBJECT
public:
    using Fabrique = std::function<EcranModule *(ServicesModule &)>;
    using OuvrirBase = std::function<std::unique_ptr<TGestionZeltoConnction>()>;

    // `ouvrirBase` runs in a job.
    TInterf(const LigneModule &module, TFormSlave &lien, Fabrique fabrique, const OuvrirBase &ouvrirBase);
    ~TInterf() override;

    // A message of the workbench. Throws when an open record makes no sense.
    void traiter(int code, const QString &texte);

    // Ends all that runs, so that the program can exit.
    void arreter();

signals:
    void fini(const QString &cause); // the program has nothing more to show; without a cause all is well

protected:
    bool event(QEvent *evenement) override;
    bool focusNextPrevChild(bool suivant) override;

private:
    // Who asked for a load: the user's closes the popups, all else waits for them.
    enum Demandeur { Utilisateur, Programme };
    struct Montre
    {
        IdsRapport ids;
        bool complet = true;
        int progression = 100; // when it was loaded
        QString etape{};
        QList<TUnRapport> rapports{}; // of its analysis, as its screen knows them
    };

    void ouvrirRapport(const QString &enregistrement);
    void afficherRapport(IdsRapport ids, Demandeur demandeur);
    void attendrePremierRapport(const IdsRapport &ids);
    void chercherPremierRapport();
    void preparerEcran();
    void chargerRapport(IdsRapport ids, const EnteteAnalyse &entete);
    void rapportCharge(const QString &erreur);
    void finirChargement(const QString &erreur);
    bool reessayer();
    void choisirRapport(int rapport);
    bool choixEntete(int n);
    bool exportPossible() const;
    void exporter();
    int rapportVoulu() const { return (m_chargement ? m_cible : m_montre).ids.rapport; }

    void apparaitre(const QString &texte);
    void cacher();
    void debut(int rapport);
    void fin(int rapport);
    void progresser();
    void relire(const std::function<void()> &suite);
    void dire(const QString &titre, const QString &message);
    // A job that needs the database. What follows is dropped once a newer load began.
    template<class Resultat>
    void travailler(std::function<Resultat(SourceRequetes &)> travail, std::function<void(const Resultat &)> suite,
                    std::function<void(const QString &erreur)> echec = {});

    void DemanderAnalysePage(const QString &adresse) override;
    void OuvrirGroupes(GenreGroupes groupes) override;
    void OuvrirCompteSearchConsole() override;
    void SignalerPonderation(Ponderation ponderation) override;
    void DemanderAccord(Verrou verrou, int id1, int id2, const std::function<void(bool)> &suite) override;
    void SignalerModification(Verrou verrou, int id1, int id2) override;
    void SignalerModelesExport(bool styles) override;
    bool PlusieursRapports() const override;
    void SelectionnerRapportPrecedent() override;
    void VerifierRapport() override;
    void SelectionnerOnglet(int n) override;
    void SetTitre(const QString &titre) override;
    void SetOnglets(const QStringList &onglets, int choisi) override;
    QWidget *HotePopups() override { return this; }

    const LigneModule &m_module;
    TFormSlave &m_lien;
    const Fabrique m_fabrique;
    struct Acces;
    std::shared_ptr<Acces> m_acces;
    std::jthread m_connexion; // makes the first connection while the window is made
    FenetreAncree *m_ancree;
    TFrametopAnalyse *FrametopAnalyse1;
    AttenteRapport *m_attente;
    TFrameAttendre *FrameAttendre1;
    EcranModule *m_ecranVide = nullptr;
    EcranModule *m_ecran = nullptr;       // the same, once it has had a report to load
    QPointer<TpopupExportation> m_export; // made when it is first asked for

    IdsRapport m_analyse;     // without its report
    Montre m_montre, m_cible; // what is shown, and what is being loaded
    bool m_chargement = false;
    bool m_charge = false;           // a load has succeeded
    bool m_echec = false;            // none has, and the last one failed
    bool m_dejaVue = false;          // the window has been on screen
    bool m_voulu = false;            // by the user
    int m_demande = 0;               // number of the newest load
    int m_confiee = 0;               // and of the one that the screen has
    TRPGestionerEvent m_changements; // weights and groups
    QPointer<QWidget> m_touches;     // who had the keys when the tab was left
    QTimer m_premierRapport, TimerProgression, m_popups;
    int m_progression = 100;
    std::function<void()> m_apresPopups;
    QString m_titreMessage, m_message; // for the moment when the window can be seen
};
