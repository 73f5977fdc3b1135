#include "results/site/RapportSite.h"

#include "resources/texts/VariableTextAnas.h"
#include "results/site/requetes.h"

RapportSite::RapportSite(SourceRequetes &base, const IdsRapport &ids)
    : ids(ids), profil(base, ids), termine(rapportTermine(base, ids) == ids.rapport)
{
}

const TGestionUnGroupeURL *RapportSite::groupe(int id) const
{
    const auto trouve = std::ranges::find(groupes(), id, &TGestionUnGroupeURL::id);
    return trouve == groupes().end() ? nullptr : &*trouve;
}

QStringList RapportSite::groupesDe(const QString &page) const
{
    QStringList noms;
    for (const TGestionUnGroupeURL &groupe : groupes())
        if (contient(groupe, page))
            noms << groupe.nom;
    return noms;
}

QStringList RapportSite::adressesDuSite() const
{
    return profil.urlSaisie == profil.url ? QStringList{profil.url} : QStringList{profil.url, profil.urlSaisie};
}

bool RapportSite::contient(const TGestionUnGroupeURL &groupe, const QString &page) const
{
    return groupe.TesterURL(profil.url + page) ||
           (profil.urlSaisie != profil.url && groupe.TesterURL(profil.urlSaisie + page));
}

std::optional<int> rapportTermine(SourceRequetes &base, const IdsRapport &ids)
{
    TZeltoQuery q = base.Open(SQL_analyseSite::rapport_termine, valeursAudit(ids));
    return q.suivante() ? std::optional<int>(q.entier("id")) : std::nullopt;
}

void retenirCrawl(Transaction &transaction, const IdsRapport &ids)
{
    transaction.ExecSQL(SQL_analyseSite::retenir_pages, valeursAudit(ids));
}

QString nomBalise(Balise balise)
{
    using namespace VariableTextAnas;
    return balise == Balise::Title ? ListePages::title()
           : balise == Balise::H1  ? ListePages::h1()
                                   : ListePages::description();
}
