#include "modules/siteaudit/lists/ListePaginee.h"

#include "displaykit/tables/TGestionnaireTableau.h"
#include "modules/siteaudit/lists/barreRecherche.h"
#include "resources/texts/screens/TextesListesSite.h"

#include <QLineEdit>

ListePaginee::ListePaginee(TGestionnairePositionnementZone *zone, int taille, PagesCourbes::Pas pas, QObject *parent)
    : TableauPagine(zone, taille, pas, parent),
      recherche(barreRecherche(TextesListesSite::rechercherUnePage(), new QLineEdit, [this] { recommencer(); })),
      ed_filtre(recherche->findChild<QLineEdit *>())
{
    connect(pages, &PagesCourbes::change, this, &ListePaginee::demande);
    connect(grille, &Grille::clic, this, &ListePaginee::cliquer);
}

void ListePaginee::definir(const QList<Colonne> &colonnes, Lecteur lecteur)
{
    m_colonnesVoulues = colonnes;
    m_lecteur = std::move(lecteur);
    gestionnaire->SetColonnesMarquees(0, colonnes.size() - 1);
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
        return [=, this, extrait = lecteur(base, rapport, fenetre, tri)] { montrer(extrait, fenetre, tri); };
    };
}

void ListePaginee::montrer(const Extrait<Ligne> &extrait, const Fenetre &fenetre, TriPages tri)
{
    m_montree = fenetre;
    m_triMontre = tri;
    for (int colonne = 0; colonne < m_colonnesVoulues.size(); ++colonne)
        if (m_colonnesVoulues[colonne].tri == tri.cle)
            grille->marquerTri(colonne, tri.decroissant);
    remplir(m_colonnesVoulues, extrait);
    pages->setPremier(fenetre.debut);
    grille->setPremiereLigne(1);
}

void ListePaginee::restaurer()
{
    m_tri = m_triMontre;
    pages->setPremier(m_montree.debut);
}

void ListePaginee::cliquer(int colonne, int ligne)
{
    if (ligne > 0) {
        emit pageChoisie(m_lignes[ligne - 1].idPage);
    } else if (const auto cle = m_colonnes.value(colonne).tri) {
        m_tri = {*cle, *cle == m_tri.cle ? !m_tri.decroissant : !(adressesCroissantes && *cle == TriPages::Adresse)};
        recommencer();
    }
}

void ListePaginee::recommencer()
{
    pages->setPremier(0);
    emit demande();
}
