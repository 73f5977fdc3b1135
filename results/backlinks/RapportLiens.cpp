#include "results/backlinks/RapportLiens.h"

#include "projects/chargement.h"
#include "querystores/SQL_popularite.h"
#include "results/backlinks/releves.h"
#include "runtime/text/AdressesWeb.h"

RapportLiens::Ptr RapportLiens::charger(SourceRequetes &base, const IdsRapport &ids)
{
    auto rapport = std::make_shared<RapportLiens>();
    rapport->ids = ids;
    const QList<ReleveLiens> releves = lireReleves(base, ids.projet, ids.rapport);
    if (releves.size() > 1) {
        const ReleveLiens &precedent = releves[releves.size() - 2];
        rapport->idPrecedent = precedent.id;
        rapport->datePrecedent = precedent.date;
    }
    Charger_RapportNoto(base, {ids.projet, -1, ids.rapport}, rapport->dataset);
    TZeltoQuery pageRanks = base.Open(SQL_popularite::pageranks_obtenus, valeursReleve(ids.projet, ids.rapport));
    rapport->pageRankRecupere = pageRanks.suivante() && pageRanks.booleen(0);
    return rapport;
}

QString RapportLiens::nomSite(int site) const
{
    return URLSansProtocole(sites()[site].url);
}
