#pragma once

#include "runtime/database/TGestionZeltoConnction.h"
#include "workbench/TFormSlave.h"
#include "workbench/start/ControleMAJ.h"
#include "workbench/start/InstallateurMAJ.h"

#include <QDeadlineTimer>
#include <QLabel>

// The splash: it checks the installation, sees to it that the task server runs and is ready, shows what that one does
// meanwhile, offers the updates, then hands over to the main window. Unseen, it goes on looking after the task server:
// one that crashes is started again, since the main window may hold work that isn't saved. When that one ends because
// somebody asked it to, so does the workbench, unless the user stays with such work: then it is started again too.
class TFormLancement : public QWidget
{
    Q_OBJECT
public:
    struct Delais // milliseconds; tests shorten them
    {
        int essai = 1000;          // between two hellos
        int reponse = 10'000;      // a running task server gets that long to answer one
        int arret = 10'000;        // and that long to end when asked
        int demarrage = 25 * 1000; // a new one gets that long to answer
        int arretMAJ = 52'000;     // before an update, the user is told that often of one that doesn't end
    };

    // `maj`: the update service is asked before the main window opens.
    TFormLancement(TFormSlave &lien, ControleMAJ &maj, bool demanderMAJ, const Delais &delais);
    TFormLancement(TFormSlave &lien, ControleMAJ &maj, bool demanderMAJ)
        : TFormLancement(lien, maj, demanderMAJ, Delais())
    {
    }

    void demarrer();
    // The task server, from another session to this one. What is sent meanwhile reaches it here.
    void ramenerServeur();

    std::optional<Installation> installation; // none in a build tree
    std::function<void()> relancer;           // starts the workbench that an update has brought
    // How the task server is looked for, started and ended; tests put in their own.
    std::function<QList<qint64>()> processusServeur;
    std::function<bool()> serveurPerime; // the suite was replaced under it
    std::function<void()> lancerServeur;
    std::function<void()> terminerServeur;                                    // waits for its end, on a worker
    std::function<bool()> finAttendue;                                        // by a restore or the removal
    std::function<bool()> autreAtelier;                                       // runs: it installs an update
    std::function<bool()> permettreFin = [] { return true; };                 // Atelier::permettreFin
    std::function<std::shared_ptr<TGestionZeltoConnction>()> ouvrirBaseSuite; // on a worker

signals:
    // Once: the task server is ready and the database open.
    void pret(std::shared_ptr<TGestionZeltoConnction> base);
    // The program is to end: the task server can't be reached, or an update is installed.
    void abandonne();

protected:
    void paintEvent(QPaintEvent *) override;
    void closeEvent(QCloseEvent *) override;

private:
    enum Etape { CONTROLE, CONTACT, ARRET, LANCEMENT, ATTENTE, CHOIX, MAJ, OUVERTURE, FINI };

    void contacter();
    void reprendre();
    void saluer();
    void battre();
    bool serveurPresent() const { return !processusServeur().isEmpty(); }
    void accueillir();
    void refuser(const QString &cause);
    void montrerEtat(const QString &etat);
    void arreterServeur();
    void lancer();
    void suivreEtat(const QString &etat);
    void perdreLien();
    void relancerServeur();
    void attendreRelance();
    void prendreMAJ(bool lisible);
    void echouer();
    void decider();
    void proposer();
    void mettreAJour();
    void attendreArret(int attendu);
    void finirSansMAJ();
    void ModifierProxy();
    void dire(const QString &message);
    void ouvrir();
    void abandonner(const QString &message);

    TFormSlave &m_lien;
    ControleMAJ &m_maj;
    const Delais m_delais;
    QLabel *LabelInfoDem;
    TFrameUpdate *FrameUpdate1;
    InstallateurMAJ m_installateur;
    QTimer m_battement;
    Etape m_etape = CONTROLE;
    int m_attendu = 0; // milliseconds since the first hello of this step
    QList<MajEnAttente> m_enAttente;
    bool m_demanderMAJ;
    bool m_enquete = false;         // the update service is being asked, and the decision waits for it
    bool m_pret = false;            // the task server's start is over, for better or worse
    bool m_aReparer = false;        // the start has failed: majSP1() is what waits
    bool m_repris = false;          // the link closed once already
    bool m_ouverte = false;         // the main window is
    bool m_renonce = false;         // closed while the task server ends for an update
    QList<QDeadlineTimer> m_pannes; // the crashes that still count
    QDeadlineTimer m_finSession;    // until then the session may be ending
};
