#include "taskserver/queue/etapeAnalyseSite.h"

#include "projects/progression.h"
#include "projects/valeursIds.h"
#include "querystores/magasins.h"
#include "resources/texts/VariableTexteCommunes.h"

static const struct
{
    const char *etape;
    int texte;         // of TexteBackOffice
    int total, faites; // statements that count its pages, 0 for none
} ETAPES[] = {{Etape::AS, 9, 0, 0},   {Etape::CRS, 10, 92, 93}, {Etape::PEC, 11, 87, 88}, {Etape::AAL, 12, 0, 0},
              {Etape::ADL, 13, 0, 0}, {Etape::ALR, 14, 0, 0},   {Etape::CLR, 15, 0, 0},   {Etape::ACS, 16, 0, 0},
              {Etape::WPR, 17, 0, 0}, {Etape::CLS, 18, 0, 0}};

EtapeAnalyseSite ActionenCours_EtapeAnalyseSite(SourceRequetes &base, const IdsRapport &ids, const QString &etape)
{
    for (const auto &e : ETAPES) {
        if (etape != e.etape)
            continue;
        const QString libelle = TexteBackOffice[e.texte];
        if (!e.total)
            return {libelle};
        const auto compter = [&](int enonce) {
            TZeltoQuery pages = base.Open(get_SQL_communs(enonce), projetEtProfil(ids));
            return pages.suivante() ? pages.entier(0) : 0;
        };
        const qint64 total = compter(e.total);
        if (total == 0)
            return {libelle, 0};
        const qint64 faites = compter(e.faites);
        return {libelle + QString(" (%1/%2)").arg(faites).arg(total), pourcentage(faites, total)};
    }
    return {etape};
}
