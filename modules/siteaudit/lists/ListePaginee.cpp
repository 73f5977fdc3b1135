#include "modules/siteaudit/lists/ListePaginee.h"

#include "modules/siteaudit/lists/barreRecherche.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/screens/TextesListesSite.h"

#include <QLineEdit>

ListePaginee::ListePaginee(TGestionnairePositionnementZoneGenerique *zone, int taille, PagesCourbes::Pas pas,
                           QObject *parent)
    : QObject(parent), tableau(zone, TableauSimple, true),
      recherche(barreRecherche(TextesListesSite::rechercherUnePage(), new QLineEdit, [this] { recommencer(); })),
      bande(bandeCopie(tableau.grille)), pages(new PagesCourbes(bande, taille, this, pas)),
      ed_filtre(recherche->findChild<QLineEdit *>())
{
    pages->ancrer();
    connect(pages, &PagesCourbes::change, this, &ListePaginee::demande);
}

void ListePaginee::viderRecherche()
{
    ed_filtre->clear();
}

ListePaginee::Lecture ListePaginee::lecture()
{
    // The place in a list says nothing about the one that another search gives.
    const Fenetre fenetre{ed_filtre->text() == m_montree.recherche ? pages->premier() : 0, ed_filtre->text()};
    return [this, fenetre, tri = m_tri, lecteur = m_lecteur](SourceRequetes &base, const RapportSite &rapport) {
        return [=, this, contenu = lecteur(base, rapport, fenetre, tri)] { montrer(contenu, fenetre, tri); };
    };
}

void ListePaginee::montrer(const Contenu &contenu, const Fenetre &fenetre, TriPages tri)
{
    m_montree = fenetre;
    m_triMontre = tri;
    pages->setTotal(contenu.total, false);
    tableau.remplir(contenu.colonnes, contenu.lignes,
                    {.clic = [this, idPage = contenu.idPage](int ligne) { emit pageChoisie(idPage(ligne)); },
                     .trier = [this](int cle) { trier(TriPages::Cle(cle)); }});
    tableau.marquerTri(tri.cle, tri.decroissant);
    pages->setPremier(fenetre.debut);
    tableau.grille->setPremiereLigne(1);
}

void ListePaginee::restaurer()
{
    m_tri = m_triMontre;
    pages->setPremier(m_montree.debut);
}

void ListePaginee::trier(TriPages::Cle cle)
{
    m_tri = {cle, cle == m_tri.cle ? !m_tri.decroissant : !(adressesCroissantes && cle == TriPages::Adresse)};
    recommencer();
}

void ListePaginee::recommencer()
{
    pages->setPremier(0);
    emit demande();
}
