#pragma once

#include "displaykit/tables/Grille.h"

#include <optional>

class QLabel;
class TGestionnaireTableau;

// The list of every editor: a check box, a name and a weight in each row. It keeps the weights by id, also of what a
// filter hides.
class ListePoids : public QWidget
{
    Q_OBJECT
public:
    enum Colonne { Case, Nom, Poids };
    struct Reglage
    {
        QString titreNom, titrePoids;
        int maximum; // of what is typed into a cell
        EditeurColonne::Type editeur = EditeurColonne::Texte;
        bool longue = false; // it sorts, its header ticks all rows, and a weight of 0 reads "-"
    };
    struct Ligne
    {
        int id;
        QString nom;
    };

    ListePoids(const Reglage &reglage, QHash<int, qint64> poids);

    // None is ticked.
    void remplir(const QList<Ligne> &lignes);
    void trierParPoids() { m_grille->trier(Poids, true); }

    // `etat` gives each row its new state.
    void cocher(const std::function<bool(int id, bool cochee)> &etat);
    std::optional<qint64> premierPoidsCoche() const; // from the top
    // `poids` gives each ticked row its new weight.
    void attribuer(const std::function<qint64(int id)> &poids);

    qint64 poids(int id) const { return m_poids.value(id); }
    void setPoids(int id, qint64 poids); // shows with the next filling
    // What was given a weight, with the cell that is still being typed in.
    QHash<int, qint64> modifies();
    bool modifie() const { return m_frappe || !m_modifies.isEmpty(); }

    Grille *grille() const { return m_grille; }

signals:
    void cochesChangees();

private:
    void cliquer(int colonne, int ligne);
    bool saisir(int ligne, QString &texte);

    const Reglage m_reglage;
    Grille *m_grille;
    TGestionnaireTableau *m_tableau;
    QLabel *lb_aucun;
    QList<int> m_ids; // by row, after the header
    QHash<int, qint64> m_poids, m_modifies;
    bool m_frappe = false; // in a cell that is still open
};

// A whole number with an optional minus sign; one beyond 64 bits is taken as the largest.
std::optional<qint64> lirePoidsSaisi(const QString &texte);
