#include "UExport/index/TExportPresence.h"

#include "UExport/frame/autreListe.h"
#include "resources/texts/VariableTextPres.h"
#include "results/index/graphique.h"
#include "runtime/text/ecritureAdresse.h"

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
    const QList<ResumePresence::Moteur> &moteurs = resume.moteurs;
    const auto nom = [&](int i) { return moteurs[i].nom; };
    const auto annoncees = [&](int i) { return nombre(moteurs[i].annoncees, variation(moteurs[i].variation)); };
    const auto listees = [&](int i) {
        const auto part = moteurs[i].pourcentage;
        return nombre(moteurs[i].listees, part ? Fragment::remarque(*part, " %").marque("tEqual") : Fragment());
    };
    Tableau tableau{.classe = "tResPres", .prefixeId = "PRESRes_"};
    tableau.remplir({{.titre = Synthese::moteur(), .cellule = nom, .classes = "tCol1", .classesTitre = ""},
                     colonneCentree(Synthese::annoncees(), {}, 1, annoncees).numerotee(2).titreDeClasse(""),
                     colonneCentree(Synthese::listees(), {}, 1, listees).numerotee(3).titreDeClasse("")},
                    moteurs.size());
    tableau.ajouterGroupe({"", CelluleBloc(Synthese::total()).alignee(Qt::AlignRight),
                           nombre(resume.total, variation(resume.variationTotal))});
    return tableau;
}
} // namespace

void TExportPresence::lire(SourceRequetes &base, const IdsRapport &ids)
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
    const QString depuis = courbes ? QString() : depuisLe(presence.rapports().value(1).date);
    description.texte(remplir(courbes ? DescriptionsBlocs::evolution() : DescriptionsBlocs::nombre(),
                              {{"site", adresseLisible(presence.sites().first().nom)}}) +
                      depuis);
    return courbes ? description.graphique(graphiquePresence(presence, 0, true), "ei")
                   : description.tableau(tableauResume(presence.TableauResume(0)));
}

void TExportPresence::ecrireCSV(SourceRequetes &, EcrivainCSV &csv)
{
    const TGestionPresence &presence = m_presence.value();
    const QList<TGPurl> &sites = presence.sites();
    QList<std::pair<int, const TGPPage *>> lignes; // the place of a site, and one of its pages
    for (int site = 0; site < sites.size(); ++site)
        for (const TGPPage &page : sites[site].pages)
            lignes.append({site, &page});
    QList<ColonneCSV> colonnes{
        {ColonnesRapport::site(), [&](int i) { csv.texte(sites[lignes[i].first].nom); }},
        {ColonnesRapport::page(), [&](int i) { csv.texteDuWeb(sites[lignes[i].first].chemin(*lignes[i].second)); }}};
    for (int m = 0; m < presence.moteurs().size(); ++m)
        colonnes.append({presence.moteurs()[m].nom, [&, m](int i) {
                             csv.texte(lignes[i].second->listee[m]            ? ColonnesRapport::present()
                                       : presence.nombres(lignes[i].first, m) ? ColonnesRapport::absent()
                                                                              : Synthese::inconnu());
                         }});
    csv.tableau(colonnes, lignes.size());
}
