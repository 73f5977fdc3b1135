#include "UExport/index/TExportPresence.h"

#include "resources/texts/VariableTextPres.h"
#include "results/index/graphique.h"

using namespace VariableTextPres;

namespace {
CelluleBloc nombre(std::optional<int> valeur, const Fragment &marque)
{
    return valeur ? CelluleBloc{Fragment::entier(*valeur), marque} : CelluleBloc(Synthese::inconnu());
}

Fragment variation(std::optional<int> difference)
{
    return difference ? Fragment::evoSigne(*difference) : Fragment().marque("tEqual");
}

Tableau tableauResume(const ResumePresence &resume)
{
    Tableau tableau{.classe = "tResPres", .prefixeId = "PRESRes_"};
    tableau.colonnes = {{.titre = Synthese::moteur(), .classes = "tCol1", .classesTitre = ""},
                        colonneCentree(Synthese::annoncees()).numerotee(2).titreDeClasse(""),
                        colonneCentree(Synthese::listees()).numerotee(3).titreDeClasse("")};
    for (const ResumePresence::Moteur &moteur : resume.moteurs) {
        const Fragment part =
            moteur.pourcentage ? Fragment::remarque(*moteur.pourcentage, " %").marque("tEqual") : Fragment();
        tableau.ajouter(
            {moteur.nom, nombre(moteur.annoncees, variation(moteur.variation)), nombre(moteur.listees, part)});
    }
    tableau.ajouterGroupe({"", CelluleBloc(Synthese::total()).alignee(Qt::AlignRight),
                           nombre(resume.total, variation(resume.variationTotal))});
    return tableau;
}
} // namespace

void TExportPresence::Charger(SourceRequetes &base, const IdsRapport &ids)
{
    m_presence = TGestionPresence(base, ids);
}

Description TExportPresence::decrire(SourceRequetes &, const BlocDemande &demande)
{
    if (demande.id() != Donnee::PagesIndexees && demande.id() != Donnee::EvolutionIndexation)
        return {};
    const TGestionPresence &presence = m_presence.value();
    const bool courbes = demande.id() == Donnee::EvolutionIndexation;
    Description description;
    description.titre(courbes ? TitresBlocs::evolution() : TitresBlocs::nombre());
    if (presence.sites().isEmpty())
        return description.message(Messages::aucunResultat());
    description.texte(remplir(courbes ? DescriptionsBlocs::evolution() : DescriptionsBlocs::nombre(),
                              {{"site", presence.sites().first().nom}}));
    return courbes ? description.graphique(graphiquePresence(presence, 0, true), "ei")
                   : description.tableau(tableauResume(presence.TableauResume(0)));
}

void TExportPresence::ecrireCSV(SourceRequetes &, EcrivainCSV &csv)
{
    const TGestionPresence &presence = m_presence.value();
    QStringList entetes{ColonnesRapport::site(), ColonnesRapport::page()};
    for (const TindOr &moteur : presence.moteurs())
        entetes << moteur.nom;
    csv.ligne(entetes, EcrivainCSV::AvecPointVirgule);
    for (int s = 0; s < presence.sites().size(); ++s) {
        const TGPurl &site = presence.sites()[s];
        for (const TGPPage &page : site.pages) {
            csv.texte(site.nom).texteDuWeb(site.chemin(page));
            for (int m = 0; m < presence.moteurs().size(); ++m)
                csv.texte(page.listee[m]           ? ColonnesRapport::present()
                          : presence.nombres(s, m) ? ColonnesRapport::absent()
                                                   : Synthese::inconnu());
            csv.finDeLigne(EcrivainCSV::AvecPointVirgule);
        }
    }
}
