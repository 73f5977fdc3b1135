#pragma once

#include "displaykit/tables/DessinCellule.h"
#include "displaykit/tables/GroupesTableau.h"
#include "displaykit/tables/LargeursTableau.h"
#include "displaykit/tables/RechercheTableau.h"
#include "displaykit/tables/SurvolTableau.h"
#include "displaykit/tables/TGestionnairePositionnementZoneGenerique.h"

#include "controls/TZeltoHint.h"

class TUneVue;
struct ColonneTableau;

// Makes a grid a result table: it gives it its look, draws its cells, sizes its columns, searches it and follows the
// mouse, its scrolling and its clicks. Screens fill a TableauResultats, which has one; the setters are for grids whose
// cells don't come in columns. Columns and rows are always named by their own numbers.
class TGestionnaireTableau : public QObject, private PeintreGrille
{
    Q_OBJECT
public:
    // The grid isn't owned; the zone may be missing.
    TGestionnaireTableau(TGestionnairePositionnementZoneGenerique *zone, Grille *grille, int typeTableau, bool triable,
                         QObject *parent = nullptr);
    ~TGestionnaireTableau() override;

    void SetTypeTableau(int typeTableau);
    Grille *grille() const { return m_etat.grille; }

    // A header and `lignes` rows, which count from 0. Without any the grid hides, and its view says so.
    void Remplir(const QStringList &titres, qsizetype lignes, const std::function<QStringList(int ligne)> &textes);
    // Around a filling of any other shape.
    void DebutRemplissage();
    void FinRemplissage();

    // All that the columns say about themselves, in place of what was set before; with `lignesCliquables` the whole
    // row under the mouse is lit.
    void DecrireColonnes(const QList<ColonneTableau> &colonnes, bool lignesCliquables);
    // Of a cell that is being written, for the width of its column: nobody asks for it a second time then.
    void MesurerCellule(int colonne, int ligne, const Cellule &cellule);

    // --- Column widths
    void AjusterLargeurColonnes();
    // Shares the free width again; the zone calls it after every layout.
    void AjusterColonneExtensible();
    void SetColonneExtensible(int colonne) { m_etat.colonneExtensible = colonne; }
    void AjouterColonneRepartie(int colonne) { m_etat.colonnesReparties << colonne; }
    void AjouterColonneLargeurFixe(int colonne, int largeur);

    void AjouterAlignement(int colonne, int alignement);

    // --- Search: placement 0 after the title, 1 right, 2 centred; column -1 ends it
    void ActiverRecherche(int colonne, int placement = 0);

    // --- Help icons and columns that show nothing else
    void ViderMessagesAide();
    void AjouterMessageAide(int colonne, int ligne, const QString &texte);
    void AjouterAideColonne(int colonne, const QString &texte);

    // --- What can be clicked
    void AjouterMain(int colonne, int ligne, bool colonneEntiere, bool sansEntete);
    // These columns are lit together in the row under the mouse.
    void SetColonnesMarquees(int premiere, int derniere);
    // A small button in the row under the mouse.
    void SetLienTexte(int colonne, const QString &titre);
    bool GetSurLienTexte() const { return m_etat.surLienTexte; }
    // The column of the buttons of kind CelluleAnalyserPage or CellulePlanifier.
    void SetLienIcone(int colonne) { m_etat.colonneLienIcone = colonne; }
    bool GetSurLienIcone() const { return m_etat.surLienIcone; }
    bool EstValeurNonNulle(int colonne, const QString &texte) const { return m_etat.estValeurNonNulle(colonne, texte); }
    // On a text that is a link.
    bool GetSurTexteLien() const { return m_etat.surTexteLien; }
    // Columns whose values are links with a magnifier, unless they are zero.
    void AjouterColonneValeurNulle(int colonne);
    void AccepterValeurNulle();

    // --- Columns whose headers choose a range, and the range chosen
    void ViderColonnesListe(bool pageCommeTri);
    void AjouterColonneListe(int colonne);
    void SetPageColonnes(int premiere, int derniere);

    // --- Groups of rows
    // Which rows are headings, and how many of the next ones the foot announces; no function ends the groups.
    void SetTitres(std::function<bool(int ligne)> estTitre, int annonces = 1);
    // "0" in the column makes a row a heading.
    void SetColonneNiveau(int colonne);
    // The row whose heading a fixed row or one at the foot repeats; any other is its own.
    int LigneRepetee(int ligne) const { return m_etat.titresRepetes.value(ligne, ligne); }

    // --- Lit rows
    void ViderLignesMarquees();
    void AjouterLigneMarquee(int ligne);
    // Rows with the same text in that column as the row under the mouse are lit, in the linked table too.
    void SetColonneComparee(int colonne, TGestionnaireTableau *lie = nullptr, bool propager = false);
    void SetValeurSurlignee(const QString &valeur, bool propager = false);

    void EffacerRecherche() { m_recherche.effacer(); }

    // --- Mouse
    int LigneSurvolee() const { return m_etat.ligneSurvolee; }
    // The table follows the mouse by itself, with a balloon of its own or the screen's.
    void SetBulle(TZeltoHint *bulle) { m_bulle = bulle; }
    void GridMouseMove(int x, int y, QWidget *controle = nullptr, TZeltoHint *bulle = nullptr);
    void GridMouseLeave(TZeltoHint *bulle = nullptr);

    // Laid out again with the zone.
    TUneVue *VueDetail = nullptr;

private:
    int dessinerCellule(QPainter *peintre, int colonne, int ligne, const QRect &zone) override;
    void grilleDetruite() override { m_etat.grille = nullptr; }
    int dessiner(QPainter *peintre, int colonne, int ligne, const QRect &zone, const Cellule &description);
    int dessiner(DessinCellule &d) const;
    int dessinerContenu(DessinCellule &d) const;
    SurvolTableau::Zones zonesCellule(int colonne, int ligne);
    void placerRecherche();
    void placerZone();
    void repeindre() const;

    EtatTableau m_etat;
    MesureTexte m_mesure;
    LargeursTableau m_largeurs{m_etat};
    RechercheTableau m_recherche{m_etat};
    GroupesTableau m_groupes{m_etat};
    SurvolTableau m_survol;
    TGestionnairePositionnementZoneGenerique *m_zone;
    QPointer<TGestionnaireTableau> m_lie;
    QPointer<TZeltoHint> m_bulle;
};
