#pragma once

#include "displaykit/tables/Grille.h"

#include <memory>
#include <optional>

// All rows of a list that isn't paged, with what each cell is sorted by. There may be one for every page of the site,
// and comparing that many texts takes long: a job makes it.
struct ListeEntiere
{
    using Ptr = std::shared_ptr<const ListeEntiere>;

    // `textes` gives the cells of one row.
    template<class Ligne, class Textes>
    static Ptr de(const QStringList &titres, const QList<Ligne> &lignes, Textes textes)
    {
        return std::make_shared<const ListeEntiere>(titres, int(lignes.size()),
                                                    [&](int ligne) { return textes(lignes[ligne]); });
    }
    ListeEntiere(const QStringList &titres, int lignes, const std::function<QStringList(int)> &textes);

    QStringList titres;
    int lignes;
    // By column, then by row.
    std::vector<std::vector<QString>> cellules;
    std::vector<std::vector<CleTri>> cles;
};

// Shows such a list, and sorts it at a click on a header.
class GrilleEntiere : public Grille
{
public:
    GrilleEntiere();

    // The order stays from one list to the next.
    void remplir(ListeEntiere::Ptr liste);
    void classer(CritereTri tri);

private:
    ListeEntiere::Ptr m_liste;
    std::optional<CritereTri> m_tri;
};
