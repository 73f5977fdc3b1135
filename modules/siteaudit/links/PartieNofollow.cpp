#include "modules/siteaudit/links/PartieNofollow.h"

#include "displaykit/tables/TGestionnaireTableau.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/siteaudit/lists/TableauPagine.h"
#include "modules/siteaudit/lists/popups.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/VariableTextAnas.h"
#include "runtime/text/ecritureAdresse.h"

using namespace VariableTextAnas;

namespace {
enum Colonne { Page, Avec, Sans, NombreColonnes };

QStringList textes(const CibleNofollow &cible)
{
    return {adresseLisible(cible.url), QString::number(cible.avec), QString::number(cible.sans)};
}
} // namespace

PartieNofollow::PartieNofollow(EcranDe<RapportSite> &ecran)
    : PartieSite(ecran, "Nofollow"), m_grille(new GrilleEntiere),
      m_tableau(ajouterTableau(m_grille, TableauSimple, true))
{
    ajouterContenu()
        ->ajouterVueTableau(new QWidget, m_grille, bandeCopie(m_grille), nullptr)
        ->setMessage(Libelles::aucunResultat());
    // There may be a row for every page: too many to measure.
    for (int colonne = 1; colonne < NombreColonnes; ++colonne)
        m_tableau->AjouterColonneLargeurFixe(colonne, 130);
    m_tableau->ActiverRecherche(Page);
    m_tableau->AjouterColonneValeurNulle(Avec);
    m_tableau->AjouterColonneValeurNulle(Sans);
    m_grille->setCellule([this](int colonne, int ligne) {
        const int etat = ligne > 0 ? m_lignes.at(ligne - 1).etat : 0;
        return CustomCellDraw(m_grille->texte(colonne, ligne), colonne == Page ? genreAdresse(etat) : CelluleNombre);
    });
    connect(m_grille, &Grille::clic, this, [this, &ecran](int colonne, int ligne) {
        if (ligne > 0 && colonne > Page && m_grille->entier(colonne, ligne) > 0)
            ouvrirLiensNofollow(ecran, m_lignes.at(ligne - 1).id, m_lignes.at(ligne - 1).url, colonne == Avec);
    });
}

PartieNofollow::Calcul PartieNofollow::calcul()
{
    return [this](SourceRequetes &base, const Ptr &rapport) -> Affichage {
        using T = struct LiensInternes;
        const QList<CibleNofollow> cibles = ChargerLiensNOF(base, *rapport);
        const auto liste = ListeEntiere::de({T::pageLiee(), T::avecNofollow(), T::sansNofollow()}, cibles, textes);
        return [=, this] { AfficherLiensNofollow(cibles, liste); };
    };
}

void PartieNofollow::AfficherLiensNofollow(const QList<CibleNofollow> &lignes, const ListeEntiere::Ptr &liste)
{
    m_lignes = lignes;
    m_tableau->DebutRemplissage();
    m_grille->remplir(liste);
    m_grille->setVisible(!lignes.isEmpty());
    m_tableau->FinRemplissage();
}
