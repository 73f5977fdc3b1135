#pragma once

#include "displaykit/tables/TableauResultats.h"
#include "moduleshell/views/PagesCourbes.h"
#include "results/site/TAnalyseListePages.h"

class QLineEdit;

// A list of crawled pages that the database searches, sorts and cuts into pages. It reads nothing itself: when the user
// wants other rows it says so, and its owner runs `lecture()` as a job.
class ListePaginee : public QObject
{
    Q_OBJECT
public:
    // What a reader found. The columns own their rows; one that the database can sort by has a TriPages::Cle as its
    // key.
    struct Contenu
    {
        template<class Page>
        Contenu(const Extrait<Page> &extrait, QList<ColonneTableau> colonnes)
            : colonnes(std::move(colonnes)), lignes(int(extrait.lignes.size())), total(extrait.total),
              idPage([pages = extrait.lignes](int ligne) { return pages[ligne].id; })
        {
        }

        QList<ColonneTableau> colonnes;
        int lignes, total;
        std::function<int(int ligne)> idPage;
    };
    // On a worker.
    using Lecteur = std::function<Contenu(SourceRequetes &, const RapportSite &, const Fenetre &, TriPages)>;
    // On a worker too; what it gives fills the table, on the main thread.
    using Lecture = std::function<std::function<void()>(SourceRequetes &, const RapportSite &)>;

    // A popup has no zone.
    ListePaginee(TGestionnairePositionnementZoneGenerique *zone, int taille, PagesCourbes::Pas pas, QObject *parent);

    // What the next rows are read from. Page, search text and order stay.
    void definir(Lecteur lecteur) { m_lecteur = std::move(lecteur); }
    void viderRecherche();
    void trierParLinkRank() { m_tri = {}; }
    // The first click on the address's header sorts from A to Z.
    bool adressesCroissantes = false;

    Lecture lecture();
    // The rows couldn't be read: bar and order go back to those that are shown.
    void restaurer();

    // Its owner places them: the search above the table, the band with copy button and paging bar under it.
    TableauResultats tableau;
    QWidget *const recherche, *const bande;
    PagesCourbes *const pages;

signals:
    void demande();
    void pageChoisie(int idPage);

private:
    void montrer(const Contenu &contenu, const Fenetre &fenetre, TriPages tri);
    void trier(TriPages::Cle cle);
    void recommencer();

    QLineEdit *ed_filtre;
    Lecteur m_lecteur;
    TriPages m_tri, m_triMontre;
    Fenetre m_montree;
};
