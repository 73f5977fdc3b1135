#include "UExport/leaders/TExportLeader.h"

#include "resources/texts/VariableTextLead.h"
#include "resources/texts/screens/TextesResultats.h"
#include "results/leaders/graphique.h"
#include "results/leaders/meilleuresPages.h"
#include "runtime/text/AdressesWeb.h"

using namespace VariableTextLead;

namespace {
constexpr int LeadersCSV = 50;

int nombreSites(const BlocDemande &demande)
{
    return demande.option('a', 20);
}

QStringList entetes()
{
    return {Classement::rang(), Classement::evolutionRang(), Classement::indice(), Classement::evolutionIndice(),
            Classement::site()};
}

QString evolutionRang(const TEvoLeader &leader, int n)
{
    return leader.rang == 0 ? "-" : leader.nouveau(n) ? Classement::nouveau() : texteEvolution(leader.evolutionRang());
}

QString classeEvolution(int evolution)
{
    return evolution == 0 ? "tEqual" : evolution < 0 ? "tLost" : "tWin";
}

QList<CelluleBloc> cellules(const TEvoLeader &leader, int n, bool pdf)
{
    const int sens = leader.rang == 0 ? 0 : leader.nouveau(n) ? 1 : leader.evolutionRang();
    return {
        Fragment::entier(leader.rang), CelluleBloc(evolutionRang(leader, n)).avecClasses(classeEvolution(sens)),
        CelluleBloc(Fragment::entier(leader.indice)).avecClasses(ClasseRangNote(leader.indice)),
        CelluleBloc(texteEvolution(leader.evolutionIndice())).avecClasses(classeEvolution(leader.evolutionIndice())),
        CelluleBloc(pdf && !leader.estGroupe() ? URLSansProtocole(leader.site) : leader.site)
            .avecClasses(leader.propre() ? "Owner" : "")};
}

Description presenter(int n, const QString &comparaison = {}, const QString &avis = {})
{
    return Description()
        .titre(TitresBlocs::leaders())
        .texte(remplir(DescriptionsBlocs::classement(), {{"nb", n}, {"regroupement", comparaison}}), avis);
}
} // namespace

void TExportLeader::Charger(SourceRequetes &base, const IdsRapport &ids)
{
    RapportLeaders rapport(base, ids);
    m_evolution = TgestionEvoLeaders(base, rapport, rapport.precedents.isEmpty() ? -1 : rapport.precedents.first().id);
    m_rapport = std::move(rapport);
}

Description TExportLeader::decrire(SourceRequetes &base, const BlocDemande &demande)
{
    switch (demande.id()) {
    case Donnee::TableauLeaders:
        return tableauLeaders(nombreSites(demande), demande.pdf);
    case Donnee::GraphiqueLeaders:
        return graphLeaders(nombreSites(demande));
    case Donnee::MeilleuresPages:
        return pagesLeaders(base);
    default:
        return {};
    }
}

Description TExportLeader::tableauLeaders(int n, bool pdf) const
{
    Tableau tableau{.classe = "tListLead", .prefixeId = "LEADSite_"};
    const QStringList titres = entetes();
    for (int i = 0; i < titres.size() - 1; ++i)
        tableau.colonnes.append(colonneCentree(titres[i], {}, 250).numerotee(i + 1));
    tableau.colonnes.append({.titre = titres.last(), .classes = "tCol5"});

    LigneLeader::Section section = LigneLeader::Premiers;
    for (const LigneLeader &ligne : m_evolution.lignes(n)) {
        if (std::exchange(section, ligne.section) != ligne.section)
            tableau.ajouterGroupe({titreSection(section, n)});
        tableau.ajouter(cellules(ligne, n, pdf));
    }
    QString comparaison;
    if (m_evolution.avecPrecedent())
        comparaison = remplir(DescriptionsBlocs::variations(),
                              {{"dateprec", DateCourteExport(m_rapport->precedents.first().date)}});
    return presenter(n, comparaison, m_evolution.incomplete() ? TextesResultats::classementIncertain() : QString())
        .tableau(std::move(tableau));
}

Description TExportLeader::graphLeaders(int n) const
{
    Description description = presenter(n);
    if (const std::optional<TGraphique> graphique = graphiqueLeaders(m_evolution, n))
        description.graphique(*graphique, "sl");
    return description;
}

Description TExportLeader::pagesLeaders(SourceRequetes &base) const
{
    const std::optional<TEvoLeader> principal = m_evolution.sitePrincipal();
    if (!principal)
        return Description().titre(TitresBlocs::meilleuresPages()).message(Messages::aucuneValeur());
    const TAnacGroupe site = chargerMeilleuresPages(base, m_rapport.value(), {*principal}).first();

    Tableau tableau{.classe = "tAnaLead", .prefixeId = "LEADAna_", .triable = true};
    tableau.colonnes = {colonneCentree(AnalyseDetaillee::score(), TriInitial, 250).numerotee(2),
                        {.titre = AnalyseDetaillee::pages(), .classes = "tCol3"}};
    const CelluleBloc indice =
        site.indice == 0 ? CelluleBloc("-")
                         : CelluleBloc(Fragment::entier(site.indice)).avecClasses(ClasseRangNote(site.indice));
    tableau.ajouterGroupe(
        {indice, Fragment::lien(site.adresse(), site.estGroupe() ? site.site : URLSansProtocole(site.site))});
    for (const TAnacPages &page : site.pages)
        tableau.ajouter(
            {page.part, Fragment::lien(page.adresse, page.chemin == page.adresse ? QString() : page.chemin)});
    return Description()
        .titre(TitresBlocs::meilleuresPages())
        .texte(remplir(DescriptionsBlocs::meilleuresPages(), {{"site", site.site}}))
        .tableau(std::move(tableau));
}

void TExportLeader::ecrireCSV(SourceRequetes &, EcrivainCSV &csv)
{
    csv.ligne(entetes());
    for (const LigneLeader &ligne : m_evolution.lignes(LeadersCSV))
        csv.nu(ligne.rang)
            .texte(evolutionRang(ligne, LeadersCSV))
            .nu(ligne.indice)
            .texte(texteEvolution(ligne.evolutionIndice()))
            .texte(ligne.site)
            .finDeLigne(ligne.jamaisClasse() ? EcrivainCSV::AvecPointVirgule : EcrivainCSV::SansPointVirgule);
}
