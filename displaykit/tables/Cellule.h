#pragma once

#include <QRect>
#include <QString>

#include <functional>

class QPainter;

// How a value is drawn.
enum GenreCellule {
    CelluleVide,
    CelluleTexte,
    CelluleTexteCourt,
    CellulePosition,
    CelluleRang,
    CelluleNombre,
    CelluleVariation,
    CelluleTexteRouge,
    CelluleProjet,
    CelluleDateEcoulee,
    CelluleAjoutColonne = 10,
    CelluleAnalyserPage,
    CelluleSupprimer,
    CelluleIncident,
    CelluleTendance,
    CelluleLigneActions,
    CelluleModule,
    CelluleDateRelative,
    CelluleProgression,
    CellulePlanifier,
    CellulePageRank = 20,
    CelluleSerie,
    CelluleAjouter,
    CelluleRetirer,
    CellulePays,
    CelluleLangue,
    CelluleReserve,
    CelluleCoche,
    CelluleTitreGroupe,
    CelluleScore,
    CelluleGroupeSites = 30,
    CelluleTitreAvecLien,
    CelluleNoeud,
    CelluleEtat,
    CelluleTexteDecale,
    CelluleOk,
    CellulePasOk,
    CellulePourcentage,
    CelluleRedirection301,
    CelluleRedirection302,
    CellulePourcentageSansSigne = 40,
    CelluleVoir,
    CelluleRadio,
    CelluleVerrou,
    CellulePdf,
    CelluleHtml,
    CelluleFavori,
    CelluleModifierModele,
    CelluleSupprimerModele,
    CelluleDupliquerModele,
    CelluleMail = 50,
    CelluleLigneActionsLogo,
    CelluleRedirection303,
    nombreGenresCellule // a kind beyond them draws nothing
};

// How a value and its variation are drawn.
enum GenreEvolution {
    EvolutionTexte,
    EvolutionPosition,
    EvolutionReelle,
    EvolutionRang,
    EvolutionSigne,
    EvolutionGrandNombre,
    EvolutionMedaille,
    EvolutionNouveau,
    EvolutionDisparu,
    EvolutionInverse
};

// What a screen says about one cell of a table. The table asks for it to measure, to paint and to sort, so it must
// depend on nothing but the data. Made by one of the functions below.
struct Cellule
{
    enum Maniere : quint8 { Simple, Evolution, Lien, Libre };

    Cellule() = default;
    // Plain text needs no function.
    Cellule(QString texte) : texte(std::move(texte)) {}
    Cellule(const char *texte) : texte(QString::fromUtf8(texte)) {}

    QString texte;
    QString second; // variation of an evolution cell, second text of a link cell; end of a plain text, never cut
    QString codes;  // style codes, and for some kinds a parameter
    // Where the order of a column, or a copy, reads something else than the text.
    QString tri, copie;
    QString aide; // the balloon of an icon in the cell
    std::function<void(QPainter &, const QRect &)> dessin;
    int genre = CelluleTexte; // or a GenreEvolution
    int reserve = 0;          // least width kept for the variation; of a free cell, the width it needs
    int image1 = 0;
    int image2 = 0;
    Maniere maniere = Simple;
};

// Positions, ranks and their changes: numbers beyond the last position are codes there for none, new and lost.
inline bool aDesCodes(const Cellule &c)
{
    if (c.maniere == Cellule::Simple)
        return c.genre == CellulePosition || c.genre == CelluleRang || c.genre == CelluleVariation;
    return c.maniere == Cellule::Evolution && (c.genre == EvolutionPosition || c.genre == EvolutionRang);
}

// One value, drawn as a GenreCellule.
inline Cellule CustomCellDraw(QString texte, int genre, QString codes = {})
{
    Cellule c(std::move(texte));
    c.codes = std::move(codes);
    c.genre = genre;
    return c;
}

inline Cellule celluleNombre(qint64 nombre)
{
    return CustomCellDraw(QString::number(nombre), CelluleNombre);
}

// A value and its variation, drawn as a GenreEvolution.
inline Cellule CustomCellDrawEvolution(QString texte, QString variation, int genre, int reserve, QString codes = {})
{
    Cellule c(std::move(texte));
    c.second = std::move(variation);
    c.codes = std::move(codes);
    c.genre = genre;
    c.reserve = reserve;
    c.maniere = Cellule::Evolution;
    return c;
}

// A link with up to two small pictures (their numbers, 0 for none) before it and a grey text behind it.
inline Cellule CustomCellDrawURL(int image1, int image2, QString texte, QString second, QString codes = {})
{
    Cellule c(std::move(texte));
    c.second = std::move(second);
    c.codes = std::move(codes);
    c.image1 = image1;
    c.image2 = image2;
    c.maniere = Cellule::Lien;
    return c;
}

// A cell that the screen draws itself, with the width it needs.
inline Cellule celluleDessinee(int largeur, std::function<void(QPainter &, const QRect &)> dessin)
{
    Cellule c;
    c.dessin = std::move(dessin);
    c.reserve = largeur;
    c.maniere = Cellule::Libre;
    return c;
}
