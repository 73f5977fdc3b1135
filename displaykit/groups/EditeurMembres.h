#pragma once

#include "displaykit/groups/PanneauGroupes.h"

#include <QSet>

class BoutonImage;
class QHBoxLayout;
class QListWidget;

// An editor of groups whose members are picked from a list: what is free at the left, the chosen group at the right,
// and the buttons that move between them. Whoever derives from it reads and stores (GroupesStockes.h).
class EditeurMembres : public QWidget
{
    Q_OBJECT
public:
    struct Element
    {
        int id;
        QString nom;
    };
    struct Textes
    {
        QString titre, filtrer, ajouter, ajouterTout, retirer, retirerTout;
    };

    bool aEnregistrer() const { return Panel_MCGroupe->aEnregistrer(); }
    bool confirmerAbandon() { return Panel_MCGroupe->confirmerAbandon(); }

protected:
    // `casse` is that of the filter.
    EditeurMembres(const Textes &textes, const PanneauGroupes::Textes &textesGroupes, Qt::CaseSensitivity casse,
                   QWidget *parent);

    PanneauGroupes *panneau() const { return Panel_MCGroupe; }
    void ajouterOption(QWidget *option); // above the free list
    // All that can be picked; montrerGroupe follows.
    void setElements(QList<Element> elements);
    // Members that are no element aren't shown, and stay. `ecartes` are kept out of the free list.
    void montrerGroupe(QList<int> membres, QSet<int> ecartes = {});
    const QList<int> &membres() const { return m_membres; } // as edited

private:
    QWidget *creerLibres(const Textes &textes);
    QWidget *creerTransfert(const Textes &textes);
    void remplir();
    void deplacer(QListWidget *liste, bool tout);
    void montrerBoutons();

    const Qt::CaseSensitivity m_casse;
    QList<Element> m_elements;
    QList<int> m_membres;
    QSet<int> m_ecartes;

    QWidget *Panel_MCLibre, *panel_btTransfert;
    QLineEdit *ed_filtre;
    QHBoxLayout *m_options;
    QListWidget *lb_mcNA, *lb_mcA;
    BoutonImage *bt_ajouterMC, *bt_ajouterToutMC, *bt_supprimerMC, *bt_supprimerToutMC;
    PanneauGroupes *Panel_MCGroupe;
};
