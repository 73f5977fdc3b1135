#pragma once

#include "results/leaders/scores.h"

#include "runtime/text/ecritureAdresse.h"

// A leader in two reports. Ranks count from 1; outside the ranking, rank and index are 0.
struct TEvoLeader
{
    int id = 0;
    QString site = {};
    QList<int> sitesDuProjet = {};
    int rang = 0, indice = 0;
    int rangPrecedent = 0, indicePrecedent = 0;

    bool estGroupe() const { return id < 0; }
    bool propre() const { return !sitesDuProjet.isEmpty(); }
    bool jamaisClasse() const { return rang == 0 && rangPrecedent == 0; }
    // It was absent, or it has entered the first `n`.
    bool nouveau(int n) const { return rang > 0 && (rangPrecedent == 0 || (rang <= n && rangPrecedent > n)); }
    int evolutionRang() const { return rangPrecedent - rang; } // where it has both
    int evolutionIndice() const { return indice - indicePrecedent; }
    // What is shown: groups have a name of their own.
    QString nom() const { return estGroupe() ? site : adresseLisible(site); }
    // What a browser can open: none for a group or for "*.exemple.fr".
    QString adresse() const { return estGroupe() || site.contains("*.") ? QString() : site; }
};

struct LigneLeader : TEvoLeader
{
    enum Section { Premiers, Suivis, Sortis };
    Section section = Premiers;
};

// The sites that the user has ticked, with their names.
using SitesCoches = QMap<int, QString>;

// The ranking of a report beside that of an earlier one. It never changes; table, chart, export and the home page's
// variation all read it.
class TgestionEvoLeaders
{
public:
    TgestionEvoLeaders() = default;
    // Both reports are scored with the same filter and groups. `idPrecedent` is -1 for none.
    TgestionEvoLeaders(SourceRequetes &base, const RapportLeaders &rapport, int idPrecedent,
                       const FiltreLeaders &filtre = {});

    bool avecPrecedent() const { return m_avecPrecedent; }
    // What the user must know of requests that the filter lets pass and that have failed, in the report or in the one
    // that it is compared with; empty without any.
    QString avis() const;
    // Whether no engine has answered: then nobody is ranked, and no index is known.
    bool sansReponse() const { return m_sansReponse; }
    int nombreLeaders() const { return m_nombreLeaders; }
    QList<TEvoLeader> premiers(int n) const { return m_entrees.mid(0, std::min(n, m_nombreLeaders)); }
    // One that nobody has ranked gets `nom`.
    TEvoLeader leader(int id, const QString &nom) const;
    // The best leader that stands for it, else the site itself; none in a project without sites.
    std::optional<TEvoLeader> sitePrincipal() const;

    // The first `n`, the project's other sites, and those that have left the first `n`: each site once.
    QList<LigneLeader> lignes(int n, const SitesCoches &coches = {}) const;

private:
    void ajouterNonClasses(const RapportLeaders &rapport);

    // The leaders by rank, those of the earlier report alone, then the project's groups and sites that are in neither.
    QList<TEvoLeader> m_entrees;
    int m_nombreLeaders = 0;
    int m_sitePrincipal = 0;
    bool m_avecPrecedent = false, m_precedentMuet = false, m_incomplete = false, m_sansReponse = false;
};

// The heading of a section in a table of the first `n`.
QString titreSection(LigneLeader::Section section, int n);
// "+3", "=" or "-3"
QString texteEvolution(int evolution);
