#include "modules/siteaudit/lists/GrilleEntiere.h"

#include <numeric>

ListeEntiere::ListeEntiere(const QStringList &titres, int lignes, const std::function<QStringList(int)> &textes)
    : titres(titres), lignes(lignes), cellules(size_t(titres.size()))
{
    for (int ligne = 0; ligne < lignes; ++ligne) {
        const QStringList sesTextes = textes(ligne);
        for (size_t colonne = 0; colonne < cellules.size(); ++colonne)
            cellules[colonne].push_back(sesTextes.at(qsizetype(colonne)));
    }
    for (const std::vector<QString> &colonne : cellules)
        cles.push_back(clesTri(colonne, {}));
}

GrilleEntiere::GrilleEntiere()
{
    setPeutTrier([this](int colonne) {
        classer({colonne, m_tri && m_tri->colonne == colonne && !m_tri->descendant});
        return false;
    });
}

void GrilleEntiere::remplir(ListeEntiere::Ptr liste)
{
    m_liste = std::move(liste);
    setTaille(int(m_liste->titres.size()), m_liste->lignes + 1);
    setLigne(0, m_liste->titres);
    for (int ligne = 0; ligne < m_liste->lignes; ++ligne)
        for (int colonne = 0; colonne < nombreColonnes(); ++colonne)
            setTexte(colonne, ligne + 1, m_liste->cellules[size_t(colonne)][size_t(ligne)]);
    if (m_tri)
        classer(*m_tri);
}

void GrilleEntiere::classer(CritereTri tri)
{
    m_tri = tri;
    if (!m_liste || tri.colonne >= nombreColonnes())
        return;
    std::vector<int> ordre(size_t(m_liste->lignes));
    std::iota(ordre.begin(), ordre.end(), 1);
    trierLignes(ordre, 1, {tri}, {m_liste->cles[size_t(tri.colonne)]});
    marquerTri(tri.colonne, tri.descendant);
    setOrdre(std::move(ordre));
}
