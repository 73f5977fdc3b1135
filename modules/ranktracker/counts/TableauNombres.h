#pragma once

#include "displaykit/tables/TableauResultats.h"
#include "modules/ranktracker/PartiePositions.h"
#include "results/positions/TSynthesePos.h"

class OutilsColonne;
class TFormConfigSynthesePos2;

// The counts of each site, also by engine, keyword or keyword group. Here the user adds, moves and deletes columns.
class TableauNombres : public PartiePositions
{
    Q_OBJECT
public:
    explicit TableauNombres(TFrameTABPosit &ecran);

    void remplirFiltres(bool garder) override;
    Changements dependances() const override { return Changement::GroupesMC; }

signals:
    void colonnesChangees();

protected:
    Calcul calcul() override;
    void filtresRestaures() override { montrerFiltres(); }

private:
    TSynthesePos::Repartition repartition() const;
    bool filtreParMoteur() const { return repartition() != TSynthesePos::ParMoteur; }
    bool filtreParGroupe() const { return repartition() <= TSynthesePos::ParMoteur; }
    void montrerFiltres();
    void afficherSynthese(const std::shared_ptr<const TSynthesePos> &synthese, bool comparee);
    QString texteSousTitre() const;

    void ajouterColonne();
    void deplacerColonne(int colonne, int vers);
    void supprimerColonne(int colonne);
    void modifierColonnes(const std::function<void(IntervallesSynthese &)> &changer);

    TableauResultats adv_synthese;
    OutilsColonne *pn_nbposFlotante;
    GroupeRadio *rb_syntheseRepartition;
    TZeltoComboBox *cb_syntheseOR, *cb_syntheseGMC, *cb_syntheseDatePrec;
    QPointer<TFormConfigSynthesePos2> m_popup;
    IntervallesSynthese m_colonnes; // as they are shown
};
