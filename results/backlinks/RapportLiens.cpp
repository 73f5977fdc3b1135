/*
 * Loads a backlink report with what is needed to judge its changes, and words the warnings about
 * them. charger finds the report before it, counts unread pages, fills the dataset and then names
 * the uncertain sources, in that order because the names come from the dataset. The result is
 * shared as a pointer to const, and avis builds its sentences from these fields without another
 * query.
 */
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
    // Takes fewer when the analysis is younger; last must not be asked for more than the list
    // holds.
    for (const ReleveLiens &releve : releves.last(std::min<qsizetype>(releves.size(), 5)))
        derniers << releve.id;
    TZeltoQuery q = base.Open(SQL_popularite::pages_non_lues, valeursReleve(rapport.ids.projet, rapport.ids.rapport)
                                                                  .entier("IDPREC", rapport.idPrecedent)
                                                                  .entiers("RAPPORTS", derniers));
    // A row belongs either to this report or to the one before. A report without a row keeps its
    // count of 0.
    while (q.suivante())
        (q.entier("idr") == rapport.ids.rapport ? rapport.nonLues : rapport.nonLuesAvant) = q.entier("nb");
}

// Must run after the dataset is loaded, as NomOR looks up the names there. It also runs without an
// earlier report, and IDPREC is then -1.
static void nommerSources(SourceRequetes &base, RapportLiens &rapport)
{
    TZeltoQuery q =
        base.Open(SQL_popularite::sources_incertaines,
                  valeursReleve(rapport.ids.projet, rapport.ids.rapport).entier("IDPREC", rapport.idPrecedent));
    while (q.suivante())
        (q.booleen("echouee") ? rapport.muettes : rapport.nouvelles) << rapport.dataset.NomOR(q.entier("idor"));
}

RapportLiens::Ptr RapportLiens::charger(SourceRequetes &base, const IdsRapport &ids)
{
    auto rapport = std::make_shared<RapportLiens>();
    rapport->ids = ids;
    const QList<ReleveLiens> releves = lireReleves(base, ids.projet, ids.rapport);
    // Relies on the list ending with this report, so that the last but one is its predecessor.
    // With a single entry idPrecedent stays -1.
    if (releves.size() > 1) {
        const ReleveLiens &precedent = releves[releves.size() - 2];
        rapport->idPrecedent = precedent.id;
        rapport->datePrecedent = precedent.date;
    }
    // Without an earlier report there is nothing to compare, so both counts stay 0 and avis says
    // nothing about pages.
    if (rapport->avecPrecedent())
        compterNonLues(base, releves, *rapport);
    Charger_RapportNoto(base, ids, rapport->dataset);
    nommerSources(base, *rapport);
    return rapport;
}

QString RapportLiens::avis() const
{
    QStringList phrases;
    // One count above 0 is enough, since pages unread in either report can look like a change.
    if (nonLues > 0 || nonLuesAvant > 0)
        phrases << remplir(TextesResultats::pagesNonLues(), {{"NB", nonLues}, {"AVANT", nonLuesAvant}});
    if (!muettes.isEmpty())
        phrases << remplir(TextesResultats::sourcesMuettes(), {{"SOURCES", muettes.join(", ")}});
    if (!nouvelles.isEmpty())
        phrases << remplir(TextesResultats::sourcesNouvelles(), {{"SOURCES", nouvelles.join(", ")}});
    return phrases.join(' ');
}

QString RapportLiens::nomSite(int site) const
{
    return URLSansProtocole(sites()[site].url);
}
