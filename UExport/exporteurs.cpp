#include "UExport/exporteurs.h"

#include "UExport/backlinks/TExportpopularite.h"
#include "UExport/index/TExportPresence.h"
#include "UExport/leaders/TExportLeader.h"
#include "UExport/positions/TExportPositionnement.h"
#include "UExport/site/TExportAnalyse.h"
#include "resources/texts/VariableTextExportations.h"

template<class Classe>
static std::unique_ptr<TExportGenerique> fabriquer()
{
    return std::make_unique<Classe>();
}

const Exporteur *exporteur(Genre genre)
{
    // One row for each kind: {genre, fabriquer<class>, name of its CSV file, {PROJET_EXEMPLE, profil, rapport},
    // options}
    static const QList<Exporteur> exporteurs = {
        {Genre::POS,
         fabriquer<TExportPositionnement>,
         TexteExportNomsCSV::positions,
         {PROJET_EXEMPLE, 1, 18},
         {.cheminsComplets = true, .sansHttp = true}},
        {Genre::ANS, fabriquer<TExportAnalyse>, TexteExportNomsCSV::site, {PROJET_EXEMPLE, 4, 10}, {}},
        {Genre::NOT, fabriquer<TExportpopularite>, TexteExportNomsCSV::popularite, {PROJET_EXEMPLE, 3, 17}, {}},
        {Genre::LEAD, fabriquer<TExportLeader>, TexteExportNomsCSV::concurrence, {PROJET_EXEMPLE, 2, 3}, {}},
        {Genre::PRES, fabriquer<TExportPresence>, TexteExportNomsCSV::indexation, {PROJET_EXEMPLE, 5, 11}, {}},
    };
    const auto ligne = std::ranges::find(exporteurs, genre, &Exporteur::genre);
    return ligne == exporteurs.end() ? nullptr : &*ligne;
}

std::unique_ptr<TExportGenerique> Exporteur::creer() const
{
    std::unique_ptr<TExportGenerique> cree = fabrique();
    cree->options = options;
    return cree;
}
