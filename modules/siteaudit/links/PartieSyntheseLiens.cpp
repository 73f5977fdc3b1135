#include "modules/siteaudit/links/PartieSyntheseLiens.h"

#include "displaykit/tables/TGestionnaireTableau.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/siteaudit/lists/TableauPagine.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/VariableTextAnas.h"
#include "resources/texts/screens/TextesListesSite.h"

#include <QTextDocumentFragment>

using namespace VariableTextAnas;

PartieSyntheseLiens::PartieSyntheseLiens(EcranDe<RapportSite> &ecran)
    : PartieSite(ecran, "SyntheseLiens"), m_grille(new Grille),
      m_tableau(ecran.zone().ajouterTableau(m_grille, TableauBalisesSansEntete, false))
{
    constexpr int LargeurColonne = 300;
    const auto sansBalises = [this](int colonne, int ligne) {
        return QTextDocumentFragment::fromHtml(m_grille->texte(colonne, ligne)).toPlainText();
    };
    QWidget *bande = centrer({bandeCopie(m_grille, sansBalises)}, 2 * LargeurColonne);
    TUneVueTableau *vue = ajouterContenu()->ajouterVueTableau(
        new QWidget, m_grille, bande, ecran.creerBandeau(TextesListesSite::Liens::aideSynthese()));
    vue->setMessage(Libelles::aucuneValeur());
    vue->largeurFixe = 2 * LargeurColonne;
    m_grille->setHauteurDefaut(29);
    m_tableau->AjouterAlignement(0, AlignerDroite);
    m_tableau->AjouterAlignement(1, AlignerGauche);
    m_tableau->AjouterColonneLargeurFixe(0, LargeurColonne);
    m_tableau->SetColonneExtensible(1);
}

PartieSyntheseLiens::Calcul PartieSyntheseLiens::calcul()
{
    return [this](SourceRequetes &base, const Ptr &rapport) -> Affichage {
        return [this, synthese = ChargerSyntheseLiensInternes(base, *rapport)] { AfficherSyntheseLiens(synthese); };
    };
}

void PartieSyntheseLiens::AfficherSyntheseLiens(const SyntheseLiens &synthese)
{
    using T = struct LiensInternes;
    const QList<QStringList> lignes{
        {T::total(), remplir(T::nbLiens(), {{"NB", synthese.liens}})},
        {T::moyenne(), remplir(T::nbParPage(), {{"NB", texteCentiemes(synthese.liensParPage)}})},
        {T::ancres(), remplir(T::nbAncres(), {{"NB", synthese.ancres}})},
        {T::nofollow(), remplir(T::nbNofollow(), {{"NB", synthese.nofollow}})}};
    m_tableau->DebutRemplissage();
    m_grille->setTaille(2, lignes.size());
    for (int ligne = 0; ligne < lignes.size(); ++ligne)
        m_grille->setLigne(ligne, lignes[ligne]);
    m_tableau->FinRemplissage();
}
