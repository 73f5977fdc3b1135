#include "modules/pageaudit/VueLiens.h"

#include "displaykit/tables/TGestionnaireTableau.h"
#include "modules/pageaudit/elements.h"
#include "resources/texts/VariableTextAnap.h"
#include "resources/texts/screens/TextesPage.h"

namespace {
enum Colonne { Position, Destination, Ancre, Nofollow };
constexpr FiltreLiens COMPTES[] = {FiltreLiens::Tous, FiltreLiens::MemeSite, FiltreLiens::AutresSites,
                                   FiltreLiens::Nofollow};
} // namespace

VueLiens::VueLiens(EcranVues &ecran)
    : VueListe(ecran, "VueLiens",
               {.titre = TextesPage::repartitionLiens(),
                .comptes = {textesSynthese::tousLiens(), textesSynthese::memeSite(), textesSynthese::autresSites(),
                            textesSynthese::nofollow()},
                .titreListe = TextesPage::ongletLiens(),
                .colonnes = {textesLiens::position(), textesLiens::destination(), textesLiens::ancre(),
                             textesSynthese::nofollow()},
                .listeVide = textesChoixURL::aucuneValeur()})
{
    m_tableau->AjouterColonneRepartie(Destination);
    m_tableau->AjouterColonneRepartie(Ancre);
    m_tableau->AjouterColonneLargeurFixe(Nofollow, 80);
    m_liste->setCellule([this](int colonne, int ligne) {
        return CustomCellDraw(m_liste->texte(colonne, ligne), colonne == Position ? CelluleNombre : CelluleTexteCourt);
    });
}

void VueLiens::remplirSansTravail()
{
    QList<int> comptes;
    for (const FiltreLiens filtre : COMPTES)
        comptes += int(page().listeLiens(filtre).size());
    const std::vector<int> positions = page().listeLiens(COMPTES[compteChoisi()]);
    remplir(comptes, int(positions.size()), [&](int i) -> QStringList {
        const LienPage &lien = page().liens()[positions[i]];
        return {QString::number(positions[i] + 1), abreger(page().destination(lien)), abreger(lien.ancre),
                lien.nofollow ? textesSynthese::nofollow() : "-"};
    });
}
