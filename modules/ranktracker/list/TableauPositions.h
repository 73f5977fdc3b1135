#pragma once

#include "displaykit/tables/TableauResultats.h"
#include "modules/ranktracker/PartiePositions.h"
#include "results/positions/TGAPInfoAnalytics.h"

class QCheckBox;
class TpopUpGraphEvoResultat2;

// The table of positions. Its filters by site, engine and keyword work on the rows that it holds.
class TableauPositions : public PartiePositions
{
public:
    // `profondeur` gives the last rank that the popup of a position shows.
    TableauPositions(TFrameTABPosit &ecran, std::function<int()> profondeur);

    void remplirFiltres(bool garder) override;
    Changements dependances() const override { return Changement::GroupesMC | Changement::Trafic; }

    Grille *grille() const { return m_tableau.grille; }

protected:
    Calcul calcul() override { return calculAuChargement(true); }
    Calcul calculAuChargement(bool garder) override;
    void surAffichage() override;

private:
    // What a filling of the table needs; made by the job.
    struct Donnees
    {
        TEvoPos evolution;
        TGAPInfoAnalytics analytics;
    };
    enum class Variante { Simple, Volumes, Analytics };

    void afficherListePositions(bool garderVue);
    Variante variante() const;
    // `places` of the shown rows in the evolution.
    QList<ColonneTableau> colonnes(Variante variante, const QList<int> &places) const;
    QString texteSousTitre(Variante variante) const;
    void ouvrirPosition(const TUneEvoPos &position);

    const std::function<int()> m_profondeur;
    TableauResultats m_tableau;
    TZeltoComboBox *cb_ListePosTab_URL2, *cb_ListePosTab_MC2, *cb_ListePosTab_OR2, *cb_ListePosTab_Date2,
        *cb_ListePosTab_Cumul2;
    QCheckBox *cb_ListePosTab_Masq;
    QPointer<TpopUpGraphEvoResultat2> m_popup;

    std::shared_ptr<const Donnees> m_donnees;
    bool m_garderVue = false;
};
