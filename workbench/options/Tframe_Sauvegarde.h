#pragma once

#include "workbench/options/PageOptions.h"

class ChampMoment;
class ChoixJours;
class QLineEdit;
class TZeltoComboBox;

// "Sauvegarde": when the automatic backup runs, where its archives go and who is warned of a failure.
class Tframe_Sauvegarde : public PageOptions
{
    Q_OBJECT
public:
    explicit Tframe_Sauvegarde(Atelier &atelier);
    void Charger() override;

    TZeltoComboBox *cb_choix_sauvegarde, *cb_jour_sauvegarde, *cb_nbcopies_Sauvegarde;
    ChoixJours *jours;
    ChampMoment *tp_heure_Sauvegarde;
    QLineEdit *Ed_nomEmplacementSauvegarde, *ed_mailPrevenir;

protected:
    Enregistrement Enregistrer() override;

private:
    QLayout *creerContenu();
    void AfficherSelonChoix();
    bool dossierPret(const QString &dossier);

    QWidget *img_attention, *lb_le, *pn_heure, *panel_contenu_Sauvegarde;
};
