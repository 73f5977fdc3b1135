#include "modules/siteaudit/lists/TableauPagine.h"

#include "displaykit/tables/TGestionnaireTableau.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "moduleshell/views/bandeCopie.h"

GenreCellule genreAdresse(int etat)
{
    return etat == 301   ? CelluleRedirection301
           : etat == 302 ? CelluleRedirection302
           : etat == 303 ? CelluleRedirection303
                         : CelluleTexteCourt;
}

QString texteCentiemes(double valeur)
{
    return QString::number(arrondir(valeur, 2), 'g', 15);
}

TableauPagine::TableauPagine(TGestionnairePositionnementZone *zone, int taille, PagesCourbes::Pas pas, QObject *parent)
    : QObject(parent), grille(new Grille),
      gestionnaire(zone ? zone->ajouterTableau(grille, TableauSimple, true)
                        : new TGestionnaireTableau(nullptr, grille, TableauSimple, true, grille)),
      bande(bandeCopie(grille)), pages(new PagesCourbes(bande, taille, this, pas))
{
    grille->setPeutTrier([](int) { return false; }); // it holds only some of the rows
    grille->setCellule([this](int colonne, int ligne) { return cellule(colonne, ligne); });
}

void TableauPagine::remplir(const QList<Colonne> &colonnes, const Extrait<Ligne> &extrait)
{
    m_colonnes = colonnes;
    m_lignes = extrait.lignes;
    gestionnaire->DebutRemplissage();
    gestionnaire->ViderColonnesReparties();
    gestionnaire->ViderLargeursFixes();
    gestionnaire->ViderAlignements();
    grille->vider();
    grille->setTaille(colonnes.size(), m_lignes.size() + 1);
    for (int c = 0; c < colonnes.size(); ++c) {
        grille->setTexte(c, 0, colonnes[c].titre);
        grille->masquerColonne(c, !colonnes[c].visible);
        if (colonnes[c].centree)
            gestionnaire->AjouterAlignement(c, AlignerCentre);
        if (colonnes[c].largeur != Colonne::Contenu)
            gestionnaire->AjouterColonneLargeurFixe(c, 150); // where no room is left
        if (colonnes[c].largeur == Colonne::Reste)
            gestionnaire->SetColonneExtensible(c);
        else if (colonnes[c].largeur == Colonne::Partagee)
            gestionnaire->AjouterColonneRepartie(c);
    }
    for (int i = 0; i < m_lignes.size(); ++i)
        grille->setLigne(i + 1, m_lignes.at(i).textes);
    grille->setVisible(!m_lignes.isEmpty());
    pages->setTotal(extrait.total, false);
    gestionnaire->FinRemplissage();
}

void TableauPagine::remplir(const QList<Colonne> &colonnes, int total, const std::function<Ligne(int)> &ligne)
{
    pages->setTotal(total, false);
    Extrait<Ligne> extrait{{}, total};
    for (int place = pages->premier(); place < std::min(pages->premier() + pages->parPage(), total); ++place)
        extrait.lignes << ligne(place);
    remplir(colonnes, extrait);
}

Cellule TableauPagine::cellule(int colonne, int ligne) const
{
    const Colonne &description = m_colonnes[colonne];
    if (ligne > 0 && description.image)
        return CustomCellDrawURL(description.image, 0, {}, {});
    const bool adresse = ligne > 0 && description.redirections;
    return CustomCellDraw(grille->texte(colonne, ligne),
                          adresse ? genreAdresse(m_lignes[ligne - 1].etat) : description.genre);
}
