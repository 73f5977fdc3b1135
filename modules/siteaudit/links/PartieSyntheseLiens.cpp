#include "modules/siteaudit/links/PartieSyntheseLiens.h"

#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/siteaudit/colonnes.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/VariableTextAnas.h"
#include "resources/texts/screens/TextesListesSite.h"
#include "results/site/liensInternes.h"

#include <QTextDocumentFragment>

using namespace VariableTextAnas;

static constexpr int LargeurColonne = 300;

static Cellule celluleBalises(const QString &html)
{
    Cellule cellule = html;
    cellule.copie = QTextDocumentFragment::fromHtml(html).toPlainText();
    return cellule;
}

PartieSyntheseLiens::PartieSyntheseLiens(EcranDe<RapportSite> &ecran)
    : PartieSite(ecran, "SyntheseLiens"), m_tableau(&ecran.zone(), TableauBalisesSansEntete, false)
{
    QWidget *bande = centrer({bandeCopie(m_tableau.grille)}, 2 * LargeurColonne);
    TUneVueTableau *vue =
        ajouterContenu()->ajouterVueTableau({.grille = m_tableau.grille,
                                             .bande = bande,
                                             .bandeau = ecran.creerBandeau(TextesListesSite::Liens::aideSynthese())});
    vue->setMessage(Libelles::aucuneValeur());
    vue->largeurFixe = 2 * LargeurColonne;
}

PartieSyntheseLiens::Calcul PartieSyntheseLiens::calcul()
{
    return [this](SourceRequetes &base, const Ptr &rapport) -> Affichage {
        const QList<LigneSyntheseLiens> lignes = lignesSynthese(ChargerSyntheseLiensInternes(base, *rapport));
        const auto valeur = [=](int i) {
            return celluleBalises(remplir(lignes[i].modele, {{"NB", texteCentiemes(lignes[i].nombre)}}));
        };
        return [=, this] {
            m_tableau.remplir({{.cellule = [=](int i) { return celluleBalises(lignes[i].titre); },
                                .largeur = LargeurColonne,
                                .alignement = AlignerDroite},
                               {.cellule = valeur, .largeur = ColonneTableau::Reste, .alignement = AlignerGauche}},
                              lignes.size());
        };
    };
}
