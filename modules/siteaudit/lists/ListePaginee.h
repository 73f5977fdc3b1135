#pragma once

#include "modules/siteaudit/lists/TableauPagine.h"

class QLineEdit;

// A list of crawled pages that the database searches, sorts and cuts into pages. It reads nothing itself: when the user
// wants other rows it says so, and its owner runs `lecture()` as a job.
class ListePaginee : public TableauPagine
{
    Q_OBJECT
public:
    // On a worker.
    using Lecteur = std::function<Extrait<Ligne>(SourceRequetes &, const RapportSite &, const Fenetre &, TriPages)>;
    // On a worker too; what it gives fills the table, on the main thread.
    using Lecture = std::function<std::function<void()>(SourceRequetes &, const RapportSite &)>;

    ListePaginee(TGestionnairePositionnementZone *zone, int taille, PagesCourbes::Pas pas, QObject *parent);

    QWidget *const recherche; // to stand above the table

    // What the next rows are read from. Page, search text and order stay.
    void definir(const QList<Colonne> &colonnes, Lecteur lecteur);
    void viderRecherche();
    void trierParLinkRank() { m_tri = {}; }
    // The first click on the address's header sorts from A to Z.
    bool adressesCroissantes = false;

    Lecture lecture();
    // The rows couldn't be read: bar and order go back to those that are shown.
    void restaurer();

signals:
    void demande();
    void pageChoisie(int idPage);

private:
    void montrer(const Extrait<Ligne> &extrait, const Fenetre &fenetre, TriPages tri);
    void cliquer(int colonne, int ligne);
    void recommencer();

    QLineEdit *ed_filtre;
    QList<Colonne> m_colonnesVoulues;
    Lecteur m_lecteur;
    TriPages m_tri, m_triMontre;
    Fenetre m_montree;
};

// What a reader gave, as the rows of a table. `textes` gives the cells of one.
template<class Page, class Textes>
Extrait<TableauPagine::Ligne> enLignes(const Extrait<Page> &extrait, Textes textes)
{
    Extrait<TableauPagine::Ligne> lignes{{}, extrait.total};
    for (const Page &page : extrait.lignes) {
        lignes.lignes.append({textes(page), page.id});
        if constexpr (requires { page.etat; })
            lignes.lignes.last().etat = page.etat;
    }
    return lignes;
}
