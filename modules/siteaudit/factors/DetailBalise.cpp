#include "modules/siteaudit/factors/DetailBalise.h"

#include "controls/TLabelHTML.h"
#include "displaykit/pressePapiers.h"
#include "displaykit/tables/TGestionnaireTableau.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/siteaudit/factors/GrilleBalises.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/VariableTextAnas.h"
#include "resources/texts/screens/TextesVues.h"

#include <QScrollBar>

#include <utility>

DetailBalise::DetailBalise(EcranDe<RapportSite> &ecran, const char *nom,
                           const LecturePartagee<SyntheseBalises> &comptes, EtatBalise defaut, const QString &titre)
    : PartieSite(ecran, nom), m_comptes(comptes), m_modeleTitre(titre), m_resume(new GrilleBalises({defaut})),
      m_titre(new TLabelHTML), m_liste(new GrilleEntiere), m_tableau(ajouterTableau(m_liste, TableauSimple, true))
{
    m_resume->equiper(ajouterTableau(m_resume, TableauSimple, false));
    for (Balise balise : Balises)
        m_resume->tableau()->AjouterColonneListe(GrilleBalises::colonneDe(balise));
    filtres().suivreValeur(m_choisie);
    connect(m_resume, &Grille::clic, this, [this](int colonne) {
        const Balise balise = GrilleBalises::baliseDe(colonne);
        if (colonne > 0 && std::exchange(m_choisie, balise) != balise)
            changerFiltre();
    });

    m_liste->setCellule(
        [this](int colonne, int ligne) { return CustomCellDraw(m_liste->texte(colonne, ligne), CelluleTexte); });
    m_tableau->ActiverRecherche(0);
    connect(m_liste, &Grille::clic, this, [this](int, int ligne) {
        if (ligne > 0)
            ouvrir(m_montree, ligne - 1);
    });

    TUneVueTableauImpliqueTab *vue = ajouterContenu()->ajouterVueTableauImpliqueTab(
        new QWidget, nullptr, m_resume, centrer({bandeCopie(m_resume)}, GrilleBalises::Largeur), new QWidget,
        new QWidget, m_titre, m_liste, boutonCopie(TextesVues::copierTableau(), [this] { CopierTableau(*m_liste); }));
    vue->largeurFixe = GrilleBalises::Largeur;
    vue->setMessage(VariableTextAnas::Libelles::aucunResultat());
}

void DetailBalise::choisirBalise(Balise balise)
{
    if (std::exchange(m_choisie, balise) != balise)
        oublier();
}

PartieSite::Calcul DetailBalise::calcul()
{
    return [this, comptes = m_comptes, balise = m_choisie,
            liste = lireListe(m_choisie)](SourceRequetes &base, const Ptr &rapport) -> Affichage {
        return [this, balise, synthese = comptes(base, rapport), afficherListe = liste(base, rapport)] {
            m_montree = balise;
            const int colonne = GrilleBalises::colonneDe(balise);
            m_resume->remplir(synthese);
            ecran().zone().selectionnerColonnes(placeContenu(), 0, m_resume->tableau(), colonne, colonne);
            m_titre->SetHTMLText(remplirHTML(m_modeleTitre, {{"BALISE", nomBalise(balise)}}));
            afficherListe();
        };
    };
}

void DetailBalise::remplirListe(const ListeEntiere::Ptr &liste)
{
    m_tableau->DebutRemplissage();
    m_liste->remplir(liste);
    m_tableau->SetColonnesMarquees(0, m_liste->nombreColonnes() - 1);
    for (int colonne = 1; colonne < m_liste->nombreColonnes(); ++colonne)
        m_tableau->AjouterColonneLargeurFixe(colonne, 130);
    m_liste->setVisible(liste->lignes > 0);
    m_tableau->FinRemplissage();
    m_liste->verticalScrollBar()->setValue(0);
}
