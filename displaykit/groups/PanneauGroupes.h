#pragma once

#include <QWidget>

#include <functional>

class QLabel;
class QLineEdit;
class TLabelHTML;
class TZeltoButton;
class TZeltoComboBox;

// The right half of a group editor: the list of groups, what the chosen one holds, and the buttons to create, rename,
// delete and save. It asks for names and refuses those that are empty or taken.
class PanneauGroupes : public QWidget
{
    Q_OBJECT
public:
    static constexpr int Ecart = 36; // from the left half: buttons that move something over fit between them

    struct Groupe
    {
        int id;
        QString nom;
    };
    // What a group is called in questions and refusals.
    struct Mots
    {
        QString titre, aucun, autreNom, nomVide, nomPris, confirmerSuppression, boutonCreer;
    };
    static Mots motsGroupes();
    struct Textes
    {
        QString titre, aide, creer;
        Mots mots = motsGroupes();
    };
    // Shows `contenu` while a group is chosen.
    PanneauGroupes(const Textes &textes, QWidget *contenu, QWidget *parent = nullptr);

    // Keeps this group chosen, else none.
    void Remplir(const QList<Groupe> &groupes, int garder);
    // Another name alone; what is being edited stays.
    void montrerNom(int id, const QString &nom);
    int courant() const; // -1: none
    void autoriserEnregistrement(bool possible);
    bool aEnregistrer() const; // what was changed isn't stored yet
    // Asks then; false: the user stays with it.
    bool confirmerAbandon();
    // What else goes with a group, as HTML: it stands below the question before deleting.
    void avertirAvantSuppression(std::function<QString(int id)> avis) { m_avis = std::move(avis); }

signals:
    void choisi(int id);
    void creer(const QString &nom);
    void renommer(int id, const QString &nom);
    void supprimer(int id);
    void enregistrer();

private:
    bool abandonner();
    void montrer();
    void selectionner();
    bool accepter(QString &nom, int idGroupe);
    void demanderCreation();
    void demanderNom();
    void demanderSuppression(int id);

    const Mots m_mots;
    std::function<QString(int id)> m_avis = [](int) { return QString(); };
    QList<Groupe> m_groupes;
    int m_montre = -1;
    TZeltoComboBox *cb_afficherListeGroupe2;
    TLabelHTML *lb_textAide;
    QWidget *pn_groupe;
    QLabel *lb_nameGroupe;
    QWidget *pn_popupGroupe;
    QLineEdit *ed_popupGroupe;
    TZeltoButton *bt_valider;
};
