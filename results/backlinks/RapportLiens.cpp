#include "results/backlinks/RapportLiens.h"

#include "projects/chargement.h"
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
    Charger_RapportNoto(base, ids, rapport->dataset);
    return rapport;
}

QString RapportLiens::nomSite(int site) const
{
    return URLSansProtocole(sites()[site].url);
}
