#include "taskserver/queue/etapeAnalyseSite.h"

#include "projects/progression.h"
#include "projects/valeursIds.h"
#include "querystores/SQL_communs.h"
#include "resources/texts/VariableTexteCommunes.h"

static const struct
{
    const char *etape;
    int texte;                              // of TexteBackOffice
    std::optional<RefEnonce> total, faites; // they count its pages
} ETAPES[] = {{Etape::AS, 9, {}, {}},
              {Etape::CRS, 10, SQL_communs::compter_pages_connues, SQL_communs::compter_pages_lues},
              {Etape::PEC, 11, SQL_communs::compter_pagerank_audit, SQL_communs::compter_pagerank_faits_audit},
              {Etape::AAL, 12, {}, {}},
              {Etape::ADL, 13, {}, {}},
              {Etape::ALR, 14, {}, {}},
              {Etape::CLR, 15, {}, {}},
              {Etape::ACS, 16, {}, {}},
              {Etape::WPR, 17, {}, {}},
              {Etape::CLS, 18, {}, {}}};

EtapeAnalyseSite ActionenCours_EtapeAnalyseSite(SourceRequetes &base, const IdsRapport &ids, const QString &etape)
{
    for (const auto &e : ETAPES) {
        if (etape != e.etape)
            continue;
        const QString libelle = TexteBackOffice[e.texte];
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
