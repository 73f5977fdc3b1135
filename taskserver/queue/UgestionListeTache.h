#pragma once

#include "projects/constantes.h"
#include "runtime/database/SourceRequetes.h"
#include "runtime/text/TCacheChaine.h"

#include <QDateTime>

#include <functional>

struct TactionEnCours
{
    IdsRapport ids;
    QString nomProjet, nomProfil;
    Genre genre = Genre::POS;
    QString etape;
    int progression = 0;
    bool automatique = false, aEnvoyer = false, enPause = false;
    bool sansCredits = false; // why it is paused
    QDateTime creation, depart;
    QDateTime relance; // next attempt after an incident; invalid: as soon as there is a network
    int progressionDepart = 0;
    std::optional<QDateTime> finPrevue; // as its worker tells
    QString message;                    // HTML; of a task of the server: its step, or why it failed
    QString obstacle;                   // HTML; why it can't start, or its report can't be closed
    QString raison;                     // why it stands in an incident, where its worker told
    QStringList details;                // how far its parts are, where a run has several

    bool incident() const { return etape == Etape::IN || etape == Etape::ST; }
    bool attendDecision() const { return incident() && !enPause; }
};

struct TTachePlanifiees
{
    IdsRapport ids;
    QString nomProjet, nomProfil;
    QDateTime date;
    Genre genre = Genre::POS;
    bool programmee = false;
};

struct TTacheRealisees
{
    IdsRapport ids;
    QString nomProjet, nomProfil;
    Genre genre = Genre::POS;
    int etatmail = MAIL_AUCUN;
    QString erreurEnvoi; // why its delivery failed
    int variation = 0;
    QDateTime date;
};

// What the task window shows, at most 50 of each.
struct ListesTaches
{
    QList<TactionEnCours> enCours;
    QList<TTachePlanifiees> planifiees;
    int totalPlanifiees = 0;
    QList<TTacheRealisees> realisees;
};

// Names and schedules of the analyses, remembered for an hour. For one thread.
class CacheProfils
{
public:
    QString nom(SourceRequetes &base, const IdsRapport &ids) { return lire(base, ids).first; }
    bool programme(SourceRequetes &base, const IdsRapport &ids) { return lire(base, ids).second; }

private:
    std::pair<QString, bool> lire(SourceRequetes &base, const IdsRapport &ids);
    TCacheChaine m_noms, m_programmes;
};

void ListeTache_ChargerEnCours(SourceRequetes &base, CacheProfils &profils, ListesTaches &listes);
void ListeTache_ChargerPlanifiees(SourceRequetes &base, CacheProfils &profils, ListesTaches &listes);
void ListeTache_ChargerRealisees(SourceRequetes &base, CacheProfils &profils, ListesTaches &listes);

// When the task should be done, as its worker tells or from what it gained since its start; invalid while it is too
// early to tell.
QDateTime finEstimee(const TactionEnCours &action, const QDateTime &maintenant = QDateTime::currentDateTime());

// How far each engine is in a report.
struct Incidents
{
    struct Moteur
    {
        QString nom;
        int idor = -1;
        int pourcent = 0;
        int erreurs = 0, finies = 0;
    };
    QList<Moteur> moteurs;
    int motsCles = 0, motsClesFinis = 0, motsClesEnErreur = 0;
    int nbMoteurs = 0, moteursEnErreur = 0, moteursFinis = 0;
};
Incidents ListeTache_RemplirIncidents(SourceRequetes &base, const IdsRapport &ids);
