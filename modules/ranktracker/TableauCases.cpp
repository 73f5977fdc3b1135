/*
 * Shows rows of any type in a grid through the functions of a Contenu. remplir() writes only the
 * sort texts into the grid; drawings and copy texts are fetched by valeur() when they are needed.
 * Two hidden columns follow the visible ones: the number of the content row, which lets a grid row
 * find its data after sorting, and the level that marks group titles. The Case builders keep
 * drawing, sort text and copy text apart, so a change can be drawn without affecting the other
 * two.
 */
#include "modules/ranktracker/TableauCases.h"

#include "charts/UGraphGenerique.h"
#include "controls/TextesAffichage.h"
#include "displaykit/pressePapiers.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/screens/TextesVues.h"

static constexpr int PlaceVariation = 20;

// --- Cells

Case Case::texte(const QString &texte, int genre)
{
    return {CustomCellDraw(texte, genre), texte, texte};
}

Case Case::rang(int rang)
{
    // Rank 3 sorts and copies as "3". Rank 0 or below sorts as the number SansPosition but is
    // copied as "-".
    const QString texte = QString::number(rang > 0 ? rang : SansPosition);
    return {CustomCellDraw(texte, CellulePosition), texte, rang > 0 ? texte : "-"};
}

Case Case::rang(const RangCompare &compare, const QString &nouveau)
{
    const std::optional<int> variation = compare.variation();
    // No change gives an empty text, and a new position gives the caller's word if there is one.
    // Otherwise the number itself goes to the drawing, for a new position the constant.
    const QString second = !variation                                             ? QString()
                           : *variation == PositionNouvelle && !nouveau.isEmpty() ? nouveau
                                                                                  : QString::number(*variation);
    Case c = rang(compare.rang);
    // Room for the words "Nouv." and "Disp.", so that the ranks of a column stand under each other.
    c.dessin = CustomCellDrawEvolution(c.tri, second, EvolutionPosition, PlaceVariation + 6);
    return c;
}

Case Case::chiffre(const ValeurComparee &chiffre, bool comparee, const QString &unite, const QString &sansVariation)
{
    const auto ecrire = [](double valeur) { return formaterValeur("0.##", valeur); };
    Case c = texte(chiffre.valeur ? ecrire(*chiffre.valeur) + unite : "-", CelluleNombre);
    // Only the drawing is replaced: sorting and copying keep the plain figure with its unit.
    if (comparee)
        c.dessin = CustomCellDrawEvolution(GrouperParTrois(c.tri),
                                           chiffre.variation ? ecrire(*chiffre.variation) : sansVariation,
                                           EvolutionReelle, PlaceVariation);
    return c;
}

QList<Case> TableauCases::Contenu::titres(const QStringList &textes)
{
    QList<Case> cases;
    for (const QString &texte : textes)
        cases << Case::texte(texte);
    return cases;
}

// --- Table

TableauCases::TableauCases(TGestionnairePositionnementZone *zone, int typeTableau, bool triable,
                                   QObject *parent)
    : QObject(parent), m_grille(new Grille),
      m_tableau(zone ? zone->ajouterTableau(m_grille, typeTableau, triable)
                     : new TGestionnaireTableau(nullptr, m_grille, typeTableau, triable, this))
{
    m_grille->setCellule([this](int colonne, int ligne) { return valeur(colonne, ligne).dessin; });
    m_tableau->SetColonneExtensible(0);
}

Case TableauCases::valeur(int colonne, int ligne) const
{
    if (colonne >= colonnes())
        return {};
    if (ligne == 0)
        return m_contenu.entetes[colonne];
    const int source = indice(ligne); // the rows that repeat a title take its number too
    // Cells without a content row stay empty. So do those under a title that spans the table: with
    // five columns, column 0 gives the title and 1 to 4 give nothing.
    const bool couverte =
        source < 0 || (colonne > 0 && m_contenu.titresEntiers && m_contenu.estTitre && m_contenu.estTitre(source));
    return couverte ? Case() : m_contenu.valeur(colonne, source);
}

void TableauCases::remplir(Contenu contenu)
{
    m_tableau->DebutRemplissage();
    // This has to come first, as vide(), colonnes() and the grid's cell callback all read the new
    // contents from here on.
    m_contenu = std::move(contenu);
    const bool groupes = m_contenu.estTitre && !vide();
    // With four headers the row number goes to column 4 and the level to column 5. Groups add a
    // second fixed row, which repeats a title under the header.
    const int fixes = groupes ? 2 : 1, numero = colonnes(), niveau = numero + 1;
    m_grille->setLignesPied(0);
    m_grille->vider();
    // A column hidden by the last filling may now be a visible one: going from four headers to six
    // turns column 4 into data.
    m_grille->montrerColonnes();
    // Ten rows take 11 grid rows without groups, and 13 with them: header, repeated title, ten
    // rows, foot.
    m_grille->setTaille(niveau + 1, fixes + m_contenu.lignes + groupes); // with a foot for the next title
    m_grille->setLignesFixes(fixes);
    m_grille->masquerColonne(numero);
    m_grille->masquerColonne(niveau);
    m_tableau->SetColonneNiveau(niveau);

    for (int colonne = 0; colonne < numero; ++colonne)
        m_grille->setTexte(colonne, 0, m_contenu.entetes[colonne].tri);
    for (int source = 0; source < m_contenu.lignes; ++source) {
        const int ligne = fixes + source;
        const bool titre = groupes && m_contenu.estTitre(source), entier = titre && m_contenu.titresEntiers;
        for (int colonne = 0; colonne < (entier ? 1 : numero); ++colonne)
            m_grille->setTexte(colonne, ligne, m_contenu.valeur(colonne, source).tri);
        // Stored in the row itself, so it moves along when the table is sorted; indice() reads it
        // back.
        m_grille->setTexte(numero, ligne, QString::number(source));
        if (titre)
            m_grille->setTexte(niveau, ligne, "0");
        if (entier)
            m_grille->fusionner(0, ligne, numero);
    }
    // The repeated title in row 1 and the foot in the last row aren't content rows, so the loop
    // above hasn't merged them.
    if (groupes && m_contenu.titresEntiers)
        for (int ligne : {1, m_grille->nombreLignes() - 1})
            m_grille->fusionner(0, ligne, numero);
    m_grille->setVisible(!vide());
    m_tableau->FinRemplissage();
}

void TableauCases::copier() const
{
    // A column of buttons is no part of the table.
    const int derniere = colonnes() - 1;
    // A button column is known by the kind of its last header; without headers the index is -1 and
    // nothing is looked up.
    const bool boutons = derniere >= 0 && m_contenu.entetes[derniere].dessin.genre == CelluleAjoutColonne;
    if (boutons)
        m_grille->masquerColonne(derniere);
    CopierTableau(*m_grille, [this](int colonne, int ligne) { return valeur(colonne, ligne).copie; });
    if (boutons)
        m_grille->masquerColonne(derniere, false);
}

QWidget *TableauCases::creerBande() const
{
    return bandeCopie(TextesVues::copierTableau(), [this] { copier(); });
}
