#include "taskserver/queue/etapeAnalyseSite.h"

#include "projects/progression.h"
#include "projects/valeursIds.h"
#include "querystores/SQL_communs.h"
#include "resources/texts/VariableTexteCommunes.h"

static const struct
{
    const char *etape;
    QString (*texte)();
    std::optional<RefEnonce> total, faites; // they count its pages
} ETAPES[] = {{Etape::AS, TexteBackOffice::attenteAudit, {}, {}},
              {Etape::CRS, TexteBackOffice::crawl, SQL_communs::compter_pages_connues, SQL_communs::compter_pages_lues},
              {Etape::PEC, TexteBackOffice::pageRanks, SQL_communs::compter_pagerank_audit,
               SQL_communs::compter_pagerank_faits_audit},
              {Etape::AAL, TexteBackOffice::attenteAnalysePages, {}, {}},
              {Etape::ADL, TexteBackOffice::analysePages, {}, {}},
              {Etape::ALR, TexteBackOffice::attenteLinkRank, {}, {}},
              {Etape::CLR, TexteBackOffice::linkRank, {}, {}},
              {Etape::ACS, TexteBackOffice::attenteLiensSortants, {}, {}},
              {Etape::WPR, TexteBackOffice::attentePageRanks, {}, {}},
              {Etape::CLS, TexteBackOffice::liensSortants, {}, {}}};

EtapeAnalyseSite ActionenCours_EtapeAnalyseSite(SourceRequetes &base, const IdsRapport &ids, const QString &etape)
{
    for (const auto &e : ETAPES) {
        if (etape != e.etape)
            continue;
        const QString libelle = e.texte();
        if (!e.total)
            return {libelle};
        const auto compter = [&](const RefEnonce &enonce) {
            TZeltoQuery pages = base.Open(enonce, projetEtProfil(ids));
            return pages.suivante() ? pages.entier(0) : 0;
        };
        const qint64 total = compter(*e.total);
        if (total == 0)
            return {libelle, 0};
        const qint64 faites = compter(*e.faites);
        return {libelle + QString(" (%1/%2)").arg(faites).arg(total), pourcentage(faites, total)};
    }
    return {etape};
}
