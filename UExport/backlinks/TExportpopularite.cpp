#include "UExport/backlinks/TExportpopularite.h"

#include "UExport/backlinks/blocs.h"
#include "resources/texts/VariableTextNoto.h"
#include "results/backlinks/UBacklink.h"
#include "runtime/arrondis.h"

namespace {
// The ids of the catalogue: one for each curve, each measure and each grouping from these on.
enum Donnee { Evolutions = 18, Moyenne = 22, Sources, Synthese, Comparatifs, Details = 33, Fin = 37 };
} // namespace

void TExportpopularite::Charger(SourceRequetes &base, const IdsRapport &ids)
{
    m_source.emplace(base, ids);
}

Description TExportpopularite::decrire(SourceRequetes &base, const BlocDemande &demande)
{
    using namespace BlocsLiens;
    const int id = demande.id();
    if (id < Evolutions || id >= Fin)
        return {};
    const ModeLiens mode =
        demande.option('a', {ModeLiens::Tous, ModeLiens::Gagnes, ModeLiens::Perdus}, ModeLiens::Tous);
    const Contexte contexte{base, m_source.value(), demande.pdf, mode};
    if (id >= Details)
        return detail(contexte, AxeLiens(id - Details));
    if (id >= Comparatifs)
        return comparatif(contexte, mesuresLiens()[id - Comparatifs]);
    if (id == Synthese)
        return synthese(contexte);
    if (id == Sources)
        return sources(contexte);
    if (id == Moyenne)
        return moyenne(contexte);
    return evolution(contexte, CourbeLiens(id - Evolutions));
}

void TExportpopularite::ecrireCSV(SourceRequetes &base, EcrivainCSV &csv)
{
    using T = struct AidesRapportNoto;
    const TTab_Notoriete_Lien liens = getListeBacklinks(base, m_source.value().rapport());
    const bool avecPR = std::ranges::any_of(liens, [](const TNotoriete_Lien &lien) { return lien.pr >= 0; });

    csv.texte(T::csvSiteLiant()).texte(T::csvPageLiante());
    if (avecPR)
        csv.texte(T::csvPR()).texte(T::csvLinkJuice());
    csv.ligne({T::csvPageLiee(), T::csvAncre(), T::csvLiensDeLaPage()}, EcrivainCSV::AvecPointVirgule);
    for (const TNotoriete_Lien &lien : liens) {
        csv.texteDuWeb(lien.siteLiant).texteDuWeb(lien.pageLiante);
        if (avecPR)
            csv.texte(QString::number(lien.pr)).texte(reel(arrondir(lien.linkJuice, 4)));
        csv.texteDuWeb(lien.pageLiee).texteDuWeb(lien.ancre).texte(QString::number(lien.liensDeLaPage));
        csv.finDeLigne(EcrivainCSV::AvecPointVirgule);
    }
}
