#pragma once

#include "projects/TGestionMC.h"
#include "workbench/setup/GroupesStockes.h"

#include <QSet>

class BoutonImage;
class QCheckBox;
class QLineEdit;
class QListWidget;

// The editor of keyword groups. Groups are created, renamed and deleted at once; which keywords a group holds is
// stored with "Valider modification".
class TframeGestionGroupesMC : public QWidget
{
    Q_OBJECT
public:
    explicit TframeGestionGroupesMC(std::shared_ptr<SourceRequetes> base, QWidget *parent = nullptr);

    void Charger(const TGestionMC &gestion);
    bool modifie() const { return m_stockes.modifie(); }
    bool confirmerAbandon() { return Panel_MCGroupe->confirmerAbandon(); } // of what isn't stored yet

private:
    QWidget *creerLibres();
    QWidget *creerTransfert();
    void selectionner(int id);
    void remplir();
    void deplacer(QListWidget *liste, bool tout);
    void montrerBoutons();

    QList<int> m_membres;    // of the chosen group, as edited
    QSet<int> m_dansUnAutre; // keywords of the other groups

    QWidget *Panel_MCLibre, *panel_btTransfert;
    QLineEdit *ed_filtre;
    QCheckBox *cb_sansgroupe;
    QListWidget *lb_mcNA, *lb_mcA;
    BoutonImage *bt_ajouterMC, *bt_ajouterToutMC, *bt_supprimerMC, *bt_supprimerToutMC;
    PanneauGroupes *Panel_MCGroupe;
    GroupesStockes<TGestionMC> m_stockes;
};
