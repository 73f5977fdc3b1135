#include "UExport/backlinks/TExportpopularite.h"

#include "UExport/backlinks/blocs.h"
#include "resources/texts/VariableTextNoto.h"
#include "results/backlinks/UBacklink.h"
#include "runtime/arrondis.h"

void TExportpopularite::lire(SourceRequetes &base, const IdsRapport &ids)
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
    TZeltoQuery liens = getListeBacklinks(base, m_source.value().rapport());
    bool avecPR = false;
    while (!avecPR && liens.suivante())
        avecPR = liens.entier("pr") >= 0;

    const auto duWeb = [&](const char *colonne) {
        return [&, colonne](int i) { csv.texteDuWeb(liens.ligne(i).texte(colonne)); };
    };
    const auto entier = [&](const char *colonne) {
        return [&, colonne](int i) { csv.texte(QString::number(liens.ligne(i).entier(colonne))); };
    };
    const auto linkJuice = [&](int i) { csv.texte(reel(arrondir(liens.ligne(i).reel("LJ"), 4))); };
    csv.tableau({{T::csvSiteLiant(), duWeb("nomdomaine")},
                 {T::csvPageLiante(), duWeb("url")},
                 {T::csvPR(), [&](int i) { csv.connu(liens.ligne(i).entier("pr")); }, avecPR},
                 {T::csvLinkJuice(), linkJuice, avecPR},
                 {T::csvPageLiee(), duWeb("urldestdet")},
                 {T::csvAncre(), duWeb("ancre")},
                 {T::csvLiensDeLaPage(), entier("nbl")}},
                liens.nombre());
}
