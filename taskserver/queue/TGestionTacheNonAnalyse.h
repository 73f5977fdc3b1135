#pragma once

#include "collection/Travailleur.h"
#include "maintenance/MoteurEntretien.h"
#include "taskserver/queue/UgestionListeTache.h"
#include "taskserver/queue/tachesServeur.h"

#include <QTimer>

#include <map>

// The task server's own tasks: backups, imports and clean-ups. Their engines run on threads of their own. Everything
// else happens on the thread of the queue, which carries out `aFaire`; what must outlive the program is in the rows.
class TGestionTacheNonAnalyse : public Travailleur
{
    Q_OBJECT
public:
    using Resultat = MoteurEntretien::Resultat;
    // Who waits for the end of his own request. With `fin`, he is told in place of `finie`, on the thread of the queue.
    struct Demandeur
    {
        MoteurEntretien::Fin fin = {};
        bool RestaurerCommeCopie = true;
    };

    explicit TGestionTacheNonAnalyse(TGestionZeltoConnction &base);
    // Interrupts the engines. Their tasks start again with the next run of the program.
    ~TGestionTacheNonAnalyse() override;
    static QStringList codes();

    // Requests, from any thread. Each backup and import gets exactly one `finie`, also when it is refused.
    void demander(TacheServeur tache, const QString &valeur, const Demandeur &demandeur);
    void DemandeSauvegardeManuelle(const QString &projetEtFichier); // "3/" or "-1/", then the path
    void DemandeRestauration(const QString &fichier);
    void DemandeNettoyageManuel(const QString &projetEtRegle);
    void DemandeArret(TacheServeur tache);
    void DemandeReplanif(TacheServeur tache); // the settings of an automatic one have changed

    // On the thread of the queue.
    static bool gere(const IdsRapport &ids);
    void ReprendreTache(int profil);
    void AnnulerTache(int profil);
    void decrire(TactionEnCours &action);
    int GetProgression(int profil) const; // 0 while it doesn't run

    void demarrer() override;
    QString preparer(Transaction &, const IdsRapport &, Genre) override { return Etape::ENCRS; }
    void reveiller() override;
    void arreterRapport(const IdsRapport &ids) override { emit libere(ids); }
    bool estEnCours(const IdsRapport &) const override { return false; }
    void oublierIncidents(const IdsRapport &) override {}

signals:
    void aFaire(std::function<void()> travail);
    void finie(int profil, MoteurEntretien::Resultat resultat);
    // The task's row after an end: gone (an empty step), or in an incident.
    void classee(IdsRapport ids, bool reussie, QString etape);
    void fileChangee();
    void progres();

private:
    struct Course
    {
        std::unique_ptr<MoteurEntretien> moteur;
        bool annulee = false;
        std::optional<Resultat> resultat; // it has ended, and its row is still to be written
    };

    bool inscrire(TacheServeur tache, const QString &valeur);
    void repondre(int profil, const Demandeur &demandeur, const Resultat &resultat);
    void PlanifierTachesNonAnalyse();
    void ControlerTachesAuto();
    void lancer(int profil);
    void classerLesFinies();
    void classer(int profil, const Resultat &resultat, bool annulee);
    void EnvoyerMailEchecSauvegarde(const QString &cause);

    TGestionZeltoConnction &m_base;
    QTimer m_controle;
    std::map<int, Course> m_courses;
    QHash<int, Demandeur> m_demandeurs; // of the requests that were taken
    std::unique_ptr<QThread> m_mail;
};
