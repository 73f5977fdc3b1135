#pragma once

#include "displaykit/PopupOperation.h"
#include "displaykit/TFrameAttendre.h"
#include "projects/TInfoProfil.h"

struct RegleNettoyage;
class TGestionnaireTableau;

// Deletes the ticked reports of one analysis.
class TFormNettoyagePonctuelAnalyse : public PopupOperation
{
    Q_OBJECT
public:
    TFormNettoyagePonctuelAnalyse(std::shared_ptr<SourceRequetes> base, const TInfoProfil &profil, Genre genre);

    Grille *adv_releves;
    QLabel *lb_nbrelevesselectionnes;

protected:
    QWidget *premierFocus() const override { return panelContenu(); } // a blank would tick a report

private:
    QLayout *creerSelections();
    void ChargerReleves();
    // `choisi` gets a report's place among all those of the analysis, finished or not.
    void cocher(const std::function<bool(int rang)> &choisi);
    bool estDoublon(int rang) const;
    bool tombeSous(const RegleNettoyage &regle, int rang) const;
    QList<IdsRapport> coches() const;
    void MajSelection();
    void bt_supprimerClick();

    const std::shared_ptr<SourceRequetes> m_base;
    const TInfoProfil m_profil;
    QList<int> m_rangs; // of the rows under the header
    TGestionnaireTableau *m_tableau;
    TFrameAttendre m_attente;
};
