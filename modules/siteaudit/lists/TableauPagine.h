#pragma once

#include "displaykit/tables/Cellule.h"
#include "moduleshell/views/PagesCourbes.h"
#include "results/site/TAnalyseListePages.h"

class Grille;
class TGestionnairePositionnementZone;
class TGestionnaireTableau;

// A table that holds one page of a list, and the band under it: copy button and paging bar. Its owner places both, and
// brings the rows that the bar asks for.
class TableauPagine : public QObject
{
    Q_OBJECT
public:
    struct Colonne
    {
        enum Largeur { Contenu, Reste, Partagee };

        QString titre;
        GenreCellule genre = CelluleNombre;
        Largeur largeur = Contenu;
        std::optional<TriPages::Cle> tri = {};
        bool redirections = false; // an address, with the mark of its row's redirection
        bool visible = true;
        bool centree = false;
        int image = 0; // in every row, in place of a text
    };
    struct Ligne
    {
        QStringList textes;
        int idPage = 0;
        int etat = 0;
    };

    // A popup has no zone.
    TableauPagine(TGestionnairePositionnementZone *zone, int taille, PagesCourbes::Pas pas, QObject *parent);

    // Without rows the table hides, and its view says so.
    void remplir(const QList<Colonne> &colonnes, const Extrait<Ligne> &extrait);
    // For a list that is all in memory: `ligne` gives the row at a place, and is asked for those of the present page.
    void remplir(const QList<Colonne> &colonnes, int total, const std::function<Ligne(int place)> &ligne);

    Grille *const grille;
    TGestionnaireTableau *const gestionnaire;
    QWidget *const bande;
    PagesCourbes *const pages;

protected:
    QList<Colonne> m_colonnes;
    QList<Ligne> m_lignes;

private:
    Cellule cellule(int colonne, int ligne) const;
};

// How the address of a page with that status is drawn.
GenreCellule genreAdresse(int etat);
// At most two decimals, without trailing zeros.
QString texteCentiemes(double valeur);
