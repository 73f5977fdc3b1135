#pragma once

#include "maintenance/MoteurEntretien.h"
#include "projects/constantes.h"

inline const QString PARAM_NETTOYAGE = "nettoyage_auto"; // the number of a rule; empty: no automatic clean-up

// Which finished reports of each analysis go, by the number that is stored and sent.
struct RegleNettoyage
{
    int jours;  // those older than that; 0 for any age
    int gardes; // all but that many newest
};
inline constexpr RegleNettoyage REGLES_NETTOYAGE[] = {{183, 0}, {365, 0}, {0, 10}, {0, 20}};

// What a rule takes now; project -1 stands for all. An automatic clean-up never takes the last three reports of an
// analysis for their age: the clock may be wrong, or the user have been away.
QList<IdsRapport> rapportsANettoyer(SourceRequetes &base, int idProjet, const RegleNettoyage &regle, bool automatique,
                                    const QDateTime &maintenant = QDateTime::currentDateTime());

// One finished report, with the crawl of an audit; its analysis counts its reports anew. False when rows of it stayed.
bool Nettoyage_SupprimerRapport(SourceRequetes &base, const IdsRapport &ids);

// Deletes reports one by one, then tidies their analyses and projects. One that can't be deleted doesn't stop the
// others; at the end an Erreur says how many stayed.
void supprimerRapports(SourceRequetes &base, const QList<IdsRapport> &rapports, SuiviTravail &avancement);

// Deletes old reports by a rule, never those of the example project, and gives their room back to the disk.
class TGestionNettoyage : public MoteurEntretien
{
public:
    enum Code { REUSSI = 2, ECHEC_REGLE = 3, ECHEC_LISTE = 4, ECHEC_SUPPRESSION = 5 };
    using MoteurEntretien::MoteurEntretien;

    // Both numbers as they are stored.
    bool Lancer(const QString &projet, const QString &regle, bool automatique, const Fin &fin);
};
