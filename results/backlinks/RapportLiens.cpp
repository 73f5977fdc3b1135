#include "results/backlinks/RapportLiens.h"

#include "projects/chargement.h"
#include "querystores/SQL_popularite.h"
#include "resources/texts/screens/TextesResultats.h"
#include "results/backlinks/releves.h"
#include "runtime/text/AdressesWeb.h"

// A page that stays silent is read again in three reports, so that a link on it is known from the last five.
static void compterNonLues(SourceRequetes &base, const QList<ReleveLiens> &releves, RapportLiens &rapport)
{
    QList<qint64> derniers;
    for (const ReleveLiens &releve : releves.last(std::min<qsizetype>(releves.size(), 5)))
        derniers << releve.id;
    TZeltoQuery q = base.Open(SQL_popularite::pages_non_lues, valeursReleve(rapport.ids.projet, rapport.ids.rapport)
                                                                  .entier("IDPREC", rapport.idPrecedent)
                                                                  .entiers("RAPPORTS", derniers));
    while (q.suivante())
        (q.entier("idr") == rapport.ids.rapport ? rapport.nonLues : rapport.nonLuesAvant) = q.entier("nb");
}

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
    if (rapport->avecPrecedent())
        compterNonLues(base, releves, *rapport);
    Charger_RapportNoto(base, ids, rapport->dataset);
    return rapport;
}

QString RapportLiens::avisNonLues() const
{
    if (nonLues == 0 && nonLuesAvant == 0)
        return {};
    return remplir(TextesResultats::pagesNonLues(), {{"NB", nonLues}, {"AVANT", nonLuesAvant}});
}

QString RapportLiens::nomSite(int site) const
{
    return URLSansProtocole(sites()[site].url);
}
