#include "UExport/backlinks/TExportpopularite.h"

#include "UExport/backlinks/blocs.h"
#include "resources/texts/VariableTextNoto.h"
#include "results/backlinks/UBacklink.h"
#include "runtime/arrondis.h"

void TExportpopularite::Charger(SourceRequetes &base, const IdsRapport &ids)
{
    m_source.emplace(base, ids);
}

Description TExportpopularite::decrire(SourceRequetes &base, const BlocDemande &demande)
{
    using namespace BlocsLiens;
    const Contexte contexte{base, m_source.value(), demande.pdf, demande.option('a', ModeLiens::Tous)};
    if (contexte.mode != ModeLiens::Tous && !contexte.rapport().avecPrecedent())
        return {}; // a first report has neither gained nor lost links
    const int id = demande.id();
    if (id >= Donnee::EvolutionLiens && id <= Donnee::EvolutionNouveaux)
        return evolution(contexte, CourbeLiens(id - Donnee::EvolutionLiens));
    if (id == Donnee::MoyenneLiens)
        return moyenne(contexte);
    if (id == Donnee::SourcesLiens)
        return sources(contexte);
    if (id == Donnee::SyntheseLiens)
        return synthese(contexte);
    if (id >= Donnee::NombreLiens && id <= Donnee::LinkJuice)
        return comparatif(contexte, mesuresLiens()[id - Donnee::NombreLiens]);
    if (id >= Donnee::DetailSites && id <= Donnee::DetailPageRank)
        return detail(contexte, AxeLiens(id - Donnee::DetailSites));
    return {};
}

void TExportpopularite::ecrireCSV(SourceRequetes &base, EcrivainCSV &csv)
{
    using T = struct AidesRapportNoto;
    const TTab_Notoriete_Lien liens = getListeBacklinks(base, m_source.value().rapport());
    const bool avecPR = std::ranges::any_of(liens, [](const TNotoriete_Lien &lien) { return lien.pr >= 0; });

    csv.tableau({{T::csvSiteLiant(), [&](int i) { csv.texteDuWeb(liens[i].siteLiant); }},
                 {T::csvPageLiante(), [&](int i) { csv.texteDuWeb(liens[i].pageLiante); }},
                 {T::csvPR(), [&](int i) { csv.texte(QString::number(liens[i].pr)); }, avecPR},
                 {T::csvLinkJuice(), [&](int i) { csv.texte(reel(arrondir(liens[i].linkJuice, 4))); }, avecPR},
                 {T::csvPageLiee(), [&](int i) { csv.texteDuWeb(liens[i].pageLiee); }},
                 {T::csvAncre(), [&](int i) { csv.texteDuWeb(liens[i].ancre); }},
                 {T::csvLiensDeLaPage(), [&](int i) { csv.texte(QString::number(liens[i].liensDeLaPage)); }}},
                liens.size());
}
