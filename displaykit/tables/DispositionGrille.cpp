#include "displaykit/tables/DispositionGrille.h"

#include <algorithm>

namespace {

constexpr int largeurInitiale = 64;

} // namespace

// --- Sizes

int DispositionGrille::largeurColonne(int colonne) const
{
    if (m_modele.colonneMasquee(colonne))
        return 0;
    return size_t(colonne) < m_largeurs.size() ? m_largeurs[size_t(colonne)] : largeurInitiale;
}

bool DispositionGrille::setLargeurColonne(int colonne, int largeur)
{
    if (colonne < 0 || colonne >= m_modele.nombreColonnes())
        return false;
    if (size_t(colonne) >= m_largeurs.size())
        m_largeurs.resize(size_t(m_modele.nombreColonnes()), largeurInitiale);
    const int avant = std::exchange(m_largeurs[size_t(colonne)], std::max(largeur, 0));
    return avant != m_largeurs[size_t(colonne)];
}

int DispositionGrille::largeurTotale() const
{
    return colonnes().empty() ? 0 : m_colonnes.back().gauche + m_colonnes.back().largeur;
}

int DispositionGrille::hauteurLigne(int ligne) const
{
    if (!m_hauteurs.isEmpty()) {
        const auto propre = m_hauteurs.constFind(ligne);
        if (propre != m_hauteurs.constEnd())
            return *propre;
    }
    return ligne == 0 && m_modele.lignesFixes() > 0 ? hauteurEntete : hauteurDefaut;
}

void DispositionGrille::setHauteurLigne(int ligne, int hauteur)
{
    if (hauteur < 0)
        m_hauteurs.remove(ligne);
    else
        m_hauteurs.insert(ligne, hauteur);
}

int DispositionGrille::hauteurFixe() const
{
    int hauteur = 0;
    for (int l = 0; l < m_modele.lignesFixes(); ++l)
        hauteur += m_modele.ligneMasquee(l) ? 0 : hauteurLigne(l);
    return hauteur;
}

int DispositionGrille::hauteurPied() const
{
    int hauteur = 0;
    for (int l = m_modele.debutPied(); l < m_modele.nombreLignes(); ++l)
        hauteur += m_modele.ligneMasquee(l) ? 0 : hauteurLigne(l);
    return hauteur;
}

int DispositionGrille::hauteurTotale() const
{
    int hauteur = hauteurFixe() + hauteurPied();
    const std::vector<int> &lignes = m_modele.lignesAffichees();
    const size_t premiere = std::min(size_t(rangMinimal), lignes.size());
    if (m_hauteurs.isEmpty())
        return hauteur + int(lignes.size() - premiere) * hauteurDefaut;
    for (size_t i = premiere; i < lignes.size(); ++i)
        hauteur += hauteurLigne(lignes[i]);
    return hauteur;
}

// --- Places

const std::vector<DispositionGrille::Colonne> &DispositionGrille::colonnes() const
{
    if (m_aJour)
        return m_colonnes;
    m_aJour = true;
    m_colonnes.clear();
    int gauche = 0;
    for (int c = 0; c < m_modele.nombreColonnes(); ++c) {
        if (m_modele.colonneMasquee(c))
            continue;
        const int largeur = largeurColonne(c);
        m_colonnes.push_back({c, gauche, largeur, int(m_colonnes.size()) < m_modele.colonnesFixes()});
        gauche += largeur;
    }
    return m_colonnes;
}

// Which bars are needed is decided here at once for both, so that neither can call the other for ever.
DispositionGrille::Defilement DispositionGrille::defilement(const QSize &place, int epaisseurBarre) const
{
    const int largeur = largeurTotale();
    const int hauteur = hauteurTotale();
    bool verticale = hauteur > place.height();
    const bool horizontale = largeur > place.width() - (verticale ? epaisseurBarre : 0);
    verticale = verticale || hauteur > place.height() - (horizontale ? epaisseurBarre : 0);

    const std::vector<int> &lignes = m_modele.lignesAffichees();
    int reste = place.height() - (horizontale ? epaisseurBarre : 0) - hauteurFixe() - hauteurPied();
    int tiennent = 0; // rows at the end that fit into the view
    while (tiennent < int(lignes.size())) {
        reste -= hauteurLigne(lignes[lignes.size() - 1 - size_t(tiennent)]);
        if (reste < 0)
            break;
        ++tiennent;
    }
    tiennent = std::max(tiennent, 1);
    const int minimum = std::min(rangMinimal, int(lignes.size()));
    const int visible = std::max(place.width() - (verticale ? epaisseurBarre : 0), 1);
    return {minimum, verticale ? std::max(int(lignes.size()) - tiennent, minimum) : minimum, tiennent,
            horizontale ? largeur - visible : 0, visible};
}

QList<DispositionGrille::Ligne> DispositionGrille::lignes(const Vue &vue) const
{
    QList<Ligne> visibles;
    int haut = 0;
    const auto ajouterFixes = [&](int debut, int fin) {
        for (int l = debut; l < fin; ++l) {
            if (m_modele.ligneMasquee(l))
                continue;
            visibles.append({l, haut, hauteurLigne(l), false});
            haut += hauteurLigne(l);
        }
    };
    ajouterFixes(0, m_modele.lignesFixes());
    const int pied = hauteurPied();
    const int bas = vue.hauteur - pied;
    const std::vector<int> &lignes = m_modele.lignesAffichees();
    for (size_t i = size_t(vue.rang); i < lignes.size() && haut < bas; ++i) {
        const int hauteur = hauteurLigne(lignes[i]);
        if (pied > 0 && haut + hauteur > bas)
            break; // the foot follows whole rows
        visibles.append({lignes[i], haut, hauteur, true});
        haut += hauteur;
    }
    ajouterFixes(m_modele.debutPied(), m_modele.nombreLignes());
    return visibles;
}

int DispositionGrille::nombreVisibles(const Vue &vue) const
{
    const QList<Ligne> toutes = lignes(vue);
    return int(std::count_if(toutes.begin(), toutes.end(),
                             [&vue](const Ligne &l) { return l.defile && l.haut + l.hauteur <= vue.hauteur; }));
}

QRect DispositionGrille::rectangle(const Colonne &colonne, const Ligne &ligne, int decalage) const
{
    const int gauche = colonne.gauche - (colonne.fixe ? 0 : decalage);
    int droite = gauche + colonne.largeur;
    const int nombre = m_modele.fusion(colonne.colonne, ligne.ligne);
    if (nombre > 1)
        for (const Colonne &autre : colonnes())
            if (autre.colonne > colonne.colonne && autre.colonne < colonne.colonne + nombre)
                droite = autre.gauche + autre.largeur - (autre.fixe ? 0 : decalage);
    return {gauche, ligne.haut, droite - gauche, ligne.hauteur};
}

QRect DispositionGrille::rectangle(PositionCellule cellule, const Vue &vue) const
{
    const std::vector<Colonne> &toutes = colonnes();
    const auto colonne = std::find_if(toutes.begin(), toutes.end(),
                                      [cellule](const Colonne &c) { return c.colonne == cellule.colonne; });
    if (colonne == toutes.end())
        return {};
    for (const Ligne &ligne : lignes(vue))
        if (ligne.ligne == cellule.ligne)
            return rectangle(*colonne, ligne, vue.decalage);
    return {};
}

PositionCellule DispositionGrille::celluleA(const QPoint &point, const Vue &vue) const
{
    for (const Ligne &ligne : lignes(vue)) {
        if (point.y() < ligne.haut || point.y() >= ligne.haut + ligne.hauteur)
            continue;
        for (const Colonne &colonne : colonnes()) {
            const int x = point.x() + (colonne.fixe ? 0 : vue.decalage);
            if (x >= colonne.gauche && x < colonne.gauche + colonne.largeur)
                return {m_modele.origineFusion(colonne.colonne, ligne.ligne), ligne.ligne};
        }
        break;
    }
    return {};
}
