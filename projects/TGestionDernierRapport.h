#pragma once

#include "projects/constantes.h"
#include "runtime/database/SourceRequetes.h"

// In place of a variation from -3 to 3: the analysis has nothing to compare its newest run with.
inline constexpr int VARIATION_INCONNUE = 4;

// A line of the home page: the newest run of an analysis, or an incident.
struct TUnDernierRapport
{
    int idligne = -1; // -1 for an incident
    int idprojet = -1, idana = -1;
    QString typeana; // kind of the profile, GGA for an Analytics retrieval; the task's code for an incident
    QString nomProjet, nomAnalyse;
    int variation = 0;
    QDateTime date;
    int etatmail = MAIL_AUCUN;
    QString erreurEnvoi = {}; // why its delivery failed
    bool lu = false;
};

class TGestionDernierRapport
{
public:
    TGestionDernierRapport() = default;
    explicit TGestionDernierRapport(SourceRequetes &base) { Recharger(base); }

    void Recharger(SourceRequetes &base);
    void Supprimer(SourceRequetes &base, int idligne);
    const QList<TUnDernierRapport> &rapports() const { return m_rapports; }
    const QList<TUnDernierRapport> &incidents() const { return m_incidents; }

private:
    QList<TUnDernierRapport> m_rapports, m_incidents;
};

// The newest run of an analysis takes the place of the one before.
void DernierRapport_Ajouter(SourceRequetes &base, const IdsRapport &ids, int variation, const QString &nomAnalyse,
                            const QString &type, const QDateTime &date, int etatmail);
