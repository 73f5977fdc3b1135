#pragma once

#include "projects/constantes.h"
#include "querystores/TdatasetOR.h"
#include "results/positions/RequetesEchouees.h"

#include <QHash>

#include <array>

struct TEvoPosEtudie
{
    int id = -1;
    QString nom;
};

struct TEvoPosRapport
{
    int id = -1;
    QDateTime date;
    int prof = 0; // depth of the analysis
};

// What the curves of the chart stand for.
enum class GenreCourbe { Sites = 0, Moteurs = 1, MotsCles = 2 };

// Which results count; -1 for all. The filter of the curves' own kind has no effect.
struct FiltreCourbes
{
    int idUrl = -1, idOr = -1, idMc = -1;
};

// Curves of ranks over the reports of an analysis: which ones are shown and which there are to choose from, and the
// best rank of each in each report. The choice is remembered for each kind of curve.
class TEvoPosGestionGraph
{
public:
    // Forgets what is shown, what can be chosen and what was remembered for that kind.
    void Recharger(GenreCourbe genre);
    void AjouterEtudie(int id, const QString &nom, GenreCourbe genre);
    void AjouterLibelle(int id, const QString &nom) { m_libelles.append({id, nom}); }
    void ViderLibelles() { m_libelles.clear(); }
    void RetirerCourbe(int id, GenreCourbe genre);
    bool EstAffichee(int id) const { return IndiceEtudie(id) >= 0; }
    // Shows what was remembered for that kind; false when there was nothing.
    bool RestaurerCourbes(GenreCourbe genre);

    // Up to the report of `ids`, or without one to the newest. 0 months: all finished reports.
    void Charger(SourceRequetes &base, const IdsRapport &ids, GenreCourbe genre, const FiltreCourbes &filtre,
                 int nbMois, QDate aujourdhui = QDate::currentDate());
    // The curves of a site for all keywords of a report, on each of its engines: in one pass through the positions.
    static QList<TEvoPosGestionGraph> ChargerParMoteur(SourceRequetes &base, const TdatasetOR &dataset,
                                                       const IdsRapport &ids, int idUrl, int nbMois,
                                                       QDate aujourdhui = QDate::currentDate());
    // Drops the loaded curves that were never ranked.
    void RetirerSeriesVides();
    // 0 when the report is gone.
    static int ProfondeurRapport(SourceRequetes &base, const IdsRapport &ids);

    const QList<TEvoPosEtudie> &etudies() const { return m_etudies; }
    const QList<TEvoPosEtudie> &libelles() const { return m_libelles; }
    const QList<TEvoPosRapport> &rapports() const { return m_rapports; }
    int IndiceEtudie(int id) const;
    static constexpr int Inconnue = -1; // a request behind the point has failed, or wasn't made
    // By the places of both; 0 when not ranked, and for curves that came after the last load.
    int position(int etudie, int rapport) const { return m_resultats.value(etudie).value(rapport); }

private:
    using Places = QHash<int, int>; // by id
    Places ChargerRapports(SourceRequetes &base, const Valeurs &profil);
    void NoterAbsents(SourceRequetes &base, int idProjet, GenreCourbe liste, int choisi = -1);
    void NoterEchecs(const QList<RequeteMotCle> &echecs, const Places &rapports, GenreCourbe genre,
                     const FiltreCourbes &filtre);

    QList<TEvoPosEtudie> m_etudies, m_libelles;
    std::array<QList<TEvoPosEtudie>, 3> m_memoire;
    QList<TEvoPosRapport> m_rapports;
    QList<QList<int>> m_resultats;
};

// The first day of a period of months; without one the day before all others.
QDateTime debutPeriode(int nbMois, QDate aujourdhui);
