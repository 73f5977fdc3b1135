#pragma once

#include "results/positions/scores.h"

// The date at which a report's results were scored, among the dated parameters.
inline constexpr char DateDesScores[] = "cachScorePerf";

// The scores of a profile's finished reports, summed up by engine and site. The database keeps the sums for each choice
// of groups that somebody asks for. They hold as long as the groups have the same keywords and rules and the report
// isn't scored anew, whoever changed that: both are stored with them.
class SommesScores
{
public:
    SommesScores(SourceRequetes &base, const IdsRapport &ids, const FiltreScore &filtre);

    struct Somme
    {
        int idRapport, idSite;
        double score;
    };
    // Works out what is missing or no longer holds.
    QList<Somme> charger() const;
    // The reports in which every request of the filter has failed.
    TZeltoQuery lireSansReponse() const;

private:
    Valeurs profil() const;
    Valeurs cle() const;
    void sommer(const QList<qint64> &rapports) const;
    Valeurs parmiMots(Valeurs valeurs) const;

    SourceRequetes &m_base;
    const IdsRapport m_ids;
    FiltreScore m_filtre;
    // What the groups hold now.
    QList<qint64> m_mots, m_types;
    QStringList m_regles;
    QString m_empreinte;
};
