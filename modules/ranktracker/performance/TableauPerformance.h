#pragma once

#include "displaykit/tables/TableauResultats.h"
#include "modules/ranktracker/PartiePositions.h"
#include "results/positions/TGAPPerformance.h"

// What the tables of one site's keywords and of its pages share: filters, columns, and a click that opens a row.
class TableauPerformance : public PartiePositions
{
public:
    void remplirFiltres(bool garder) override;
    bool utiliseScores() const override { return true; }
    Changements dependances() const override { return Changement::Trafic; }

protected:
    struct Textes
    {
        QString titre, bandeau;
        QString aidePotentiel, aideVisites, aideTaux, aideChiffreAffaires;
    };

    TableauPerformance(TFrameTABPosit &ecran, const char *nom, const Textes &textes);

    ChoixPerformance choix() const;
    // Made by the job; the display that it gives fills the table.
    template<class Performance>
    Affichage affichage(const Performance &performance)
    {
        const auto &actuel = performance.actuel();
        return
            [this, lignes = performance.tableau(), comparee = performance.compare(), avis = performance.avisIncomplet(),
             periode = actuel.aDesValeursAna() ? std::optional(actuel.periode) : std::nullopt] {
                remplirTableau(lignes, comparee, periode, avis);
            };
    }
    virtual void ouvrir(const LignePerformance &ligne) = 0;
    // Rows that are pages can be sent to the page audit.
    std::function<void(const LignePerformance &ligne)> auditer;

private:
    // Without a period there are no figures of Analytics.
    void remplirTableau(const QList<LignePerformance> &lignes, bool comparee,
                        const std::optional<PeriodeTrafic> &periode, const QString &avis);

    const Textes m_textes;
    TableauResultats m_tableau;
    TZeltoComboBox *m_cumul, *m_site, *m_precedent;
};
