#include "modules/siteaudit/factors/DetailBalise.h"

#include "controls/TLabelHTML.h"
#include "displaykit/pressePapiers.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/siteaudit/colonnes.h"
#include "modules/siteaudit/factors/balises.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/VariableTextAnas.h"
#include "resources/texts/screens/TextesVues.h"

#include <utility>

DetailBalise::DetailBalise(EcranDe<RapportSite> &ecran, const char *nom,
                           const LecturePartagee<SyntheseBalises> &comptes, EtatBalise defaut, const QString &titre)
    : PartieSite(ecran, nom), m_comptes(comptes), m_defaut(defaut), m_modeleTitre(titre),
      m_resume(&ecran.zone(), TableauSimple, false), m_liste(&ecran.zone(), TableauSimple, true),
      m_titre(new TLabelHTML)
{
    filtres().suivreValeur(m_choisie);
    TUneVueTableauImpliqueTab *vue = ajouterContenu()->ajouterVueTableauImpliqueTab(
        {.maitre = m_resume.grille,
         .bande = centrer({bandeCopie(m_resume.grille)}, LargeurComptes),
         .titre = m_titre,
         .grille = m_liste.grille,
         .copier = boutonCopie(TextesVues::copierTableau(), [this] { CopierTableau(*m_liste.grille); })});
    vue->largeurFixe = LargeurComptes;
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
            lire = lireListe(m_choisie)](SourceRequetes &base, const Ptr &rapport) -> Affichage {
        const Liste liste = lire(base, *rapport); // while another part reads the counts
        const SyntheseBalises synthese = comptes(base, rapport);
        return [=, this, textes = TextesTableau::preparer(liste.colonnes, liste.lignes)] {
            remplirResume(synthese, balise);
            m_titre->SetHTMLText(remplirHTML(m_modeleTitre, {{"BALISE", nomBalise(balise)}}));
            m_liste.remplir(liste.colonnes, liste.lignes, {.clic = liste.ouvrir, .textes = textes});
        };
    };
}

void DetailBalise::remplirResume(const SyntheseBalises &comptes, Balise choisie)
{
    QList<ColonneTableau> colonnes{{.cellule = [defaut = m_defaut](int) { return celluleDefaut(defaut); },
                                    .largeur = ColonneTableau::Reste,
                                    .largeurMinimale = LargeurMinimale,
                                    .alignement = AlignerDroite}};
    for (Balise balise : Balises) {
        ColonneTableau colonne = colonneBalise(balise, comptes, {m_defaut});
        colonne.cle = int(balise);
        colonne.choisir = [=, this] {
            if (std::exchange(m_choisie, balise) != balise)
                changerFiltre();
        };
        colonnes << colonne;
    }
    m_resume.remplir(colonnes, 1);
    const int colonne = m_resume.colonne(int(choisie));
    ecran().zone().selectionnerColonnes(placeContenu(), 0, m_resume.gestionnaire, colonne, colonne);
}
