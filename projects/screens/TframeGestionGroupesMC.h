#pragma once

#include "projects/TGestionMC.h"

#include <QSet>
#include <QWidget>

class BoutonImage;
class PanneauGroupes;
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
    // Whether what the groups hold has changed since then.
    bool modifie() const { return m_modifie; }

private:
    QWidget *creerLibres();
    QWidget *creerTransfert();
    using Changement = std::function<int(SourceRequetes &, TGestionMC &)>;
    void changer(const Changement &changement);
    void renommer(int id, const QString &nom);
    void montrerGroupes(int garder);
    void selectionner(int id);
    void remplir();
    void deplacer(QListWidget *liste, bool tout);
    void montrerBoutons();

    const std::shared_ptr<SourceRequetes> m_base;
    TGestionMC m_gestion;
    QList<int> m_membres;    // of the chosen group, as edited
    QSet<int> m_dansUnAutre; // keywords of the other groups
    bool m_modifie = false;

    QWidget *Panel_MCLibre, *panel_btTransfert;
    QLineEdit *ed_filtre;
    QCheckBox *cb_sansgroupe;
    QListWidget *lb_mcNA, *lb_mcA;
    BoutonImage *bt_ajouterMC, *bt_ajouterToutMC, *bt_supprimerMC, *bt_supprimerToutMC;
    PanneauGroupes *Panel_MCGroupe;
};
