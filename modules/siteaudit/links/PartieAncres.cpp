#include "modules/siteaudit/links/PartieAncres.h"

#include "displaykit/tables/TGestionnaireTableau.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/siteaudit/lists/popups.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/VariableTextAnas.h"
#include "resources/texts/screens/TextesListesSite.h"

using namespace VariableTextAnas;

namespace {
enum Colonne { Ancre, Liens, PagesLiantes, PagesLiees, NombreColonnes };

QStringList textes(const AncreDuSite &a)
{
    return {a.texte, QString::number(a.liens), QString::number(a.pagesLiantes), QString::number(a.pagesLiees)};
}
} // namespace

PartieAncres::PartieAncres(EcranDe<RapportSite> &ecran)
    : PartieSite(ecran, "Ancres"), m_grille(new GrilleEntiere), m_tableau(ajouterTableau(m_grille, TableauSimple, true))
{
    ajouterContenu()
        ->ajouterVueTableau(new QWidget, m_grille, bandeCopie(m_grille),
                            ecran.creerBandeau(TextesListesSite::Liens::aideAncres()))
        ->setMessage(Libelles::aucunResultat());
    // A site may have as many anchors as pages: too many to measure.
    for (int colonne = 1; colonne < NombreColonnes; ++colonne)
        m_tableau->AjouterColonneLargeurFixe(colonne, 130);
    m_tableau->ActiverRecherche(Ancre);
    m_tableau->AjouterColonneValeurNulle(PagesLiantes);
    m_tableau->AjouterColonneValeurNulle(PagesLiees);
    m_grille->setCellule([this](int colonne, int ligne) {
        return CustomCellDraw(m_grille->texte(colonne, ligne), colonne == Ancre ? CelluleTexteCourt : CelluleNombre);
    });
    connect(m_grille, &Grille::clic, this, [this, &ecran](int colonne, int ligne) {
        if (ligne > 0 && colonne >= PagesLiantes)
            ouvrirPagesAncre(ecran, m_lignes.at(ligne - 1).texte, colonne == PagesLiees);
    });
}

PartieAncres::Calcul PartieAncres::calcul()
{
    return [this](SourceRequetes &base, const Ptr &rapport) -> Affichage {
        using T = struct LiensInternes;
        const QList<AncreDuSite> ancres = ChargerAncres(base, *rapport);
        const auto liste =
            ListeEntiere::de({T::ancre(), T::nombreDeLiens(), T::pagesLiantes(), T::pagesLiees()}, ancres, textes);
        return [=, this] { AfficherAncres(ancres, liste); };
    };
}

void PartieAncres::AfficherAncres(const QList<AncreDuSite> &lignes, const ListeEntiere::Ptr &liste)
{
    m_lignes = lignes;
    m_tableau->DebutRemplissage();
    m_grille->remplir(liste);
    m_tableau->FinRemplissage();
}
