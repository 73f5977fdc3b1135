#pragma once

#include "projects/moteurs.h"

#include <QWidget>

#include <functional>

class BoutonImage;
class TZeltoComboBox;

// The bar with the lists of engines that the user saved: choose one, create, save, rename, delete.
class ListesMoteurs : public QWidget
{
    Q_OBJECT
public:
    ListesMoteurs(std::shared_ptr<SourceRequetes> base, QWidget *parent = nullptr);
    // What a list is saved from.
    std::function<QList<TOutilDispo>()> bibliotheque;

    void Charger(const QList<ListeMoteurs> &listes);
    void SelectionnerPremiereListe();
    // The user chose other engines than those of the list.
    void marquerModifiee() { m_modifiee = courante() != nullptr; }
    // Offers to save the list when it was changed.
    void ProposerEnregistrementListe();

signals:
    void choisie(const ListeMoteurs &liste);

private:
    ListeMoteurs *courante();
    void selectionner();
    void montrerBoutons();
    void remplir(int id);
    void creer();
    void enregistrer();
    void renommer();
    void supprimer();
    void avertir(const QString &texte);
    // Asks for a name; empty when there is none to take.
    QString demanderNom(const QString &question, const QString &initial, int idListe);
    bool rienDeSelectionne() const;

    const std::shared_ptr<SourceRequetes> m_base;
    TZeltoComboBox *ListModeleOR2;
    BoutonImage *bt_listeORRenomer, *bt_listeORModifier, *bt_listeORCreer, *bt_listeORSupprimer;
    QList<ListeMoteurs> m_listes;
    int m_courante = -1; // id
    bool m_modifiee = false;
};
