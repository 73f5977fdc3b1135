#pragma once

#include <QHash>
#include <QMap>
#include <QPixmap>
#include <QString>

#include <array>
#include <functional>
#include <vector>

// What a grid holds. A cell is always named by its own column and row, whatever is hidden, sorted or filtered:
// sorting and filtering only change the list of shown rows. An index out of range is ignored and logged.
class ModeleGrille
{
public:
    virtual ~ModeleGrille() = default;

    int nombreColonnes() const { return m_colonnes; }
    int nombreLignes() const { return m_lignes; }
    // Cells that remain keep their texts; the order of a former sort is dropped.
    void setTaille(int colonnes, int lignes);
    void setNombreLignes(int lignes) { setTaille(m_colonnes, lignes); }
    // Empties all cells and drops pictures, merged cells, check boxes, tree nodes and hidden rows.
    void vider();

    void setTexte(int colonne, int ligne, const QString &texte);
    QString texte(int colonne, int ligne) const;
    int entier(int colonne, int ligne, int defaut = 0) const;
    // Writes a whole row, from column 0 on.
    void setLigne(int ligne, const QStringList &textes);

    // 0 to 2 rows at the top and 0 or 1 column at the left don't scroll.
    int lignesFixes() const { return m_lignesFixes; }
    void setLignesFixes(int nombre);
    int colonnesFixes() const { return m_colonnesFixes; }
    void setColonnesFixes(int nombre);
    // So many of the last rows stay at the foot of the view, unless they are hidden.
    void setLignesPied(int nombre);
    int debutPied() const { return std::max(m_lignes - m_lignesPied, std::min(m_lignesFixes, m_lignes)); }

    void masquerColonne(int colonne, bool masquer = true);
    bool colonneMasquee(int colonne) const;
    void masquerLigne(int ligne, bool masquer = true);
    bool ligneMasquee(int ligne) const;

    // Merges a cell with the ones to its right; the number counts hidden columns too.
    void fusionner(int colonne, int ligne, int nombre);
    int fusion(int colonne, int ligne) const;
    // The cell that covers this one: its column, or the column itself.
    int origineFusion(int colonne, int ligne) const;

    // A picture that fills the cell less the margin, its proportions kept. A null one removes it.
    void setImage(int colonne, int ligne, const QPixmap &image, int marge = 5);
    QPixmap image(int colonne, int ligne) const;
    int margeImage(int colonne, int ligne) const;

    // A check box whose state is the cell's text, "Y" or "N".
    void setCaseACocher(int colonne, int ligne, bool presente = true);
    bool estCaseACocher(int colonne, int ligne) const;
    bool estCochee(int colonne, int ligne) const;
    void cocher(int colonne, int ligne, bool cochee);

    // Makes the row a tree node over the rows that follow it.
    void ajouterNoeud(int ligne, int nombreEnfants);
    bool estNoeud(int ligne) const { return m_noeuds.contains(ligne); }
    int enfantsNoeud(int ligne) const { return m_noeuds.value(ligne).enfants; }
    bool noeudReplie(int ligne) const;
    void replierNoeud(int ligne, bool replier = true);
    void replierTout(bool replier = true);

    // Rows for which a condition is false are not shown. A screen's own condition holds beside the search.
    enum Filtre { FiltreEcran, FiltreRecherche };
    void setFiltre(Filtre filtre, std::function<bool(int ligne)> condition);
    // Asks the conditions again, after a change of what they look at.
    void appliquerFiltres();

    // Shown rows that scroll, in their order; without the fixed ones and the floating foot.
    const std::vector<int> &lignesAffichees() const;
    int nombreAffichees() const { return int(lignesAffichees().size()); }
    // The place of a row in that list, -1 when it isn't shown or doesn't scroll.
    int rangLigne(int ligne) const;

protected:
    virtual void ligneModifiee(int) {}
    virtual void dispositionModifiee() {}

    // Order of the rows after the fixed ones; empty for their own order.
    void setOrdre(std::vector<int> ordre);

private:
    struct Attributs
    {
        QPixmap image;
        int marge = 0;
        int fusion = 1;
        bool caseACocher = false;
    };
    struct Noeud
    {
        int enfants = 0;
        bool replie = false;
    };

    bool existe(int colonne, int ligne, const char *operation) const;
    bool colonneExiste(int colonne, const char *operation) const;
    const Attributs *attributs(int colonne, int ligne) const;
    Attributs &creerAttributs(int colonne, int ligne) { return m_attributs[cle(colonne, ligne)]; }
    static quint64 cle(int colonne, int ligne) { return quint64(quint32(ligne)) << 32 | quint32(colonne); }
    void changerDisposition();

    std::vector<QString> m_textes; // row by row
    int m_colonnes = 0;
    int m_lignes = 0;
    int m_lignesFixes = 1;
    int m_colonnesFixes = 0;
    int m_lignesPied = 0;
    std::vector<bool> m_colonnesMasquees;
    std::vector<bool> m_lignesMasquees;
    QHash<quint64, Attributs> m_attributs;
    QHash<int, int> m_fusionsParLigne; // number of merged cells of a row
    QMap<int, Noeud> m_noeuds;
    std::array<std::function<bool(int)>, 2> m_filtres;
    std::vector<int> m_ordre;

    mutable std::vector<int> m_affichees;
    mutable std::vector<int> m_rangs;
    mutable bool m_aJour = false;
};
